#include <fmt/core.h>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "framework/persistence/DataStorageManager.h"
#include "gui/app/IAppContextServiceLayer.h"
#include "gui/input/MouseFinger.h"
#include "gui/menu/FadeInOutTransitioner.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/TextManager.h"
#include "levels/ChapterBank.h"
#include "levels/ProgressionManager.h"
#include "shell/hosts/AvatarOfPlayer.h"
#include "shell/menus/Lettering.h"
#include "shell/victory/Celebration.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;
using namespace levels;

constexpr float kCircleRadius = 300;
constexpr float kCreatureScale = 0.7f;
// The press that has brought the child here must not lead on too.
constexpr float kSecondsDeaf = 0.1f;

// The last chapter is won: all creatures whirl once round a medal and settle in their places.
// It waits for a press anywhere, which leads to the diploma, or to the title where the host gives none.
class ScWinAll final : public VictoryScreen {
public:
    ScWinAll() : VictoryScreen(0.1f) {}

    void Inject(Container& container) override {
        Menu::Inject(container);
        chapterBank = &container.Resolve<ChapterBank>();
        m_Progress = &container.Resolve<ProgressionManager>();
        m_Avatar = AvatarOfPlayer(container);
    }

private:
    void Start() override;
    void UpdateScWin() override;
    void HandleClicks() override;
    void OnGUI() override;

    ChapterBank* chapterBank = nullptr;
    ProgressionManager* m_Progress = nullptr;
    const Texture* m_Avatar = nullptr;

    std::vector<Ref<GUITexture>> m_Skelk;
    int m_StarTot = 0;
    int m_StarMax = 0;
};

void ScWinAll::Start() {
    constexpr float kSecondsForPictures = 0.25f;
    Fader().StayCovered(kSecondsForPictures);
    CreateBackButton("Intro");
    Scene& scene = Object().GetScene();
    for (int number = 1; const ChapterPrototype& chapter : chapterBank->chapters) {
        m_Skelk.emplace_back(AddCreature(scene, fmt::format("Skelk{}", number), Texture::Load(SmallCreature(number))));
        m_StarMax += chapter.starMax;
        ++number;
    }
    // Whoever has done it is worth more than the treasure.
    if (m_Avatar) PlacePicture(scene.CreateObject("Avatar"), m_Avatar->Path(), {kCenter, {0, -118}, 2, {150, 150}});
    m_StarTot = m_Progress->Progression().GetOrCreateBundle().Stars();
    Celebrate(PlacePicture(scene.CreateObject("Halo"), "Scenes/ScVictoryAll/Halo", {.z = 0.5f}), "Sons/win_game_clap");

    m_Progress->Progression().practiceUnlocked = true;
    m_Progress->Save();
    if (dataStorageManager) dataStorageManager->PersistChanges();
}

void ScWinAll::UpdateScWin() {
    const float zoom = Unit() * Bounce(Seconds());
    for (float place = 0; const Ref<GUITexture>& creature : m_Skelk) {
        const float angle = 2 * kPi * (place++ / static_cast<float>(m_Skelk.size()) - Excitement(Seconds()));
        const Vector2 middle = Vector2{std::cos(angle), std::sin(angle)} * kCircleRadius;
        creature->pixelInset = Rect::Around(middle * zoom, SizeOf(creature->texture) * kCreatureScale * zoom);
        creature->SetEnabled(true);
    }
    FadeHaloIn();
}

void ScWinAll::HandleClicks() {
    if (Seconds() <= kSecondsDeaf || !MouseFinger::TestButtonDown(Rect::At({}, GUIUtility::DeviceSize()))) return;
    sceneToLoadBackOnReturn = "Intro";
    LoadScene(appContextServiceLayer->CanUseDiplomaFeature() ? "ScDiploma" : "Intro");
}

void ScWinAll::OnGUI() {
    Menu::OnGUI();
    if (IsLeavingScene()) return;
    DrawWords({.offset = {0, 130}}, TextManager::Instance().Get("Win.Mastered"), {32, kPaper, 300});
    DrawStarCount({.offset = {126, -22}}, fmt::format("{}/{}", m_StarTot, m_StarMax), {25, kPaper, 100});
    RenderPopupCamera();
}

void Build(Scene& scene) {
    scene.CreateObject("Camera").AddComponent<Camera>();
    PlacePanorama(scene.CreateObject("Background"), "Scenes/ScVictoryAll/Background");
    PlacePicture(scene.CreateObject("Places"), "Scenes/ScVictoryAll/Places", {.z = 1});
    PlacePicture(scene.CreateObject("Medal"), "Scenes/ScVictoryAll/Medal", {.z = 1.5f});
    scene.CreateObject("Menu").AddComponent<ScWinAll>();
}

const SceneEntry entry{"ScVictoryAll", Build};
// The level designers' tools know it by this name.
const SceneEntry olderName{"ScVictory5", Build};

}  // namespace
}  // namespace shell
