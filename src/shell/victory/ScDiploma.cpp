#include <fmt/core.h>

#include "engine/graphics/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "gui/text/TextManager.h"
#include "levels/ChapterBank.h"
#include "levels/ProgressionManager.h"
#include "profiles/model/Profile.h"
#include "shell/menus/Lettering.h"
#include "shell/victory/Celebration.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;
using namespace levels;

// What a diploma is given for, and how the creatures of those chapters stand on it.
struct Award {
    const char* text;
    int chapters;
    int columns;
    float creatureScale;
    Vector2 firstPlace;
    Vector2 step;
};
constexpr Award kHalfWay{"Diploma.Half", 4, 4, 0.8f, {-258, -44}, {172, 0}};
constexpr Award kWholeWay{"Diploma.Full", 10, 5, 0.6f, {-272, 22}, {136, -134}};

// On the two lines beside the rosette.
constexpr Spot kName{.offset = {-190, -220}};
constexpr Spot kStars{.offset = {190, -220}};

// A sheet with the creatures that the child has raised, its name and its stars.
// It stays until either of its buttons returns to the menu that the child has come from.
class ScDiploma final : public Menu {
public:
    explicit ScDiploma(const Award& award) : m_Award(award) {}

    void Inject(Container& container) override {
        Menu::Inject(container);
        m_Name = container.Resolve<profiles::IProfile>().Nickname();
        const std::vector<ChapterPrototype>& chapters = container.Resolve<ChapterBank>().chapters;
        Progression::Bundle& bundle = container.Resolve<ProgressionManager>().Progression().GetOrCreateBundle();
        for (int index = 0; index < m_Award.chapters && index < std::ssize(chapters); ++index) {
            m_Stars += bundle.GetOrCreateChapter(index).Stars();
            m_StarMax += chapters[index].starMax;
        }
    }

private:
    bool BackButtonReturnsWhereItBelongs() const override { return true; }

    void InternalAwake() override {
        CreateBackButton("");
        AddNextButton("DiplomaNext", {kBottomRight, {-84, 84}})->InputUp.Add(*this, [this] {
            OnButtonBackButtonClicked();
        });
    }

    void Update() override { InternalUpdate(); }

    void OnGUI() override {
        Menu::OnGUI();
        const TextManager& texts = TextManager::Instance();
        DrawWords({.offset = {0, 232}}, texts.Get("Diploma.Title"), {64, kInk, 350});
        DrawWords({.offset = {0, 146}}, texts.Get(m_Award.text), {28, kInk, 680, FontFace::Reading});
        // Without an account a child has no name here, and the game signs instead.
        DrawWords(kName, m_Name.empty() ? "Duzavur" : m_Name, {28, kInk, 200});
        DrawStarCount(kStars, fmt::format("{}/{}", m_Stars, m_StarMax), {28, kInk, 150});
        ButtonManager::Instance().OnGUI();
    }

    Award m_Award;
    std::string m_Name;
    int m_Stars = 0;
    int m_StarMax = 0;
};

void Build(Scene& scene, const Award& award) {
    scene.CreateObject("Camera").AddComponent<Camera>();
    PlacePanorama(scene.CreateObject("Background"), "Scenes/ScVictoryAll/Background");
    PlacePicture(scene.CreateObject("Sheet"), "Scenes/ScDiploma/Sheet", {.offset = {0, -10}, .z = 1});
    for (int index = 0; index < award.chapters; ++index) {
        const Vector2 cell{static_cast<float>(index % award.columns), static_cast<float>(index / award.columns)};
        PlacePicture(
            scene.CreateObject(fmt::format("Skelk{}", index + 1)), SmallCreature(index + 1),
            {kCenter, award.firstPlace + Scale(cell, award.step), 2, kSmallCreatureSize * award.creatureScale});
    }
    scene.CreateObject("Menu").AddComponent<ScDiploma>(award);
}

const SceneEntry halfWay{"ScDiplomaInter", [](Scene& scene) { Build(scene, kHalfWay); }};
const SceneEntry wholeWay{"ScDiploma", [](Scene& scene) { Build(scene, kWholeWay); }};

}  // namespace
}  // namespace shell
