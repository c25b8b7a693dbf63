#include <fmt/core.h>

#include "engine/graphics/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "gui/text/TextManager.h"
#include "levels/ChapterBank.h"
#include "levels/ProgressionManager.h"
#include "profiles/model/Profile.h"
#include "shell/menus/ChapterChoice.h"
#include "shell/menus/Lettering.h"
#include "shell/victory/Celebration.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;
using namespace levels;

constexpr int kColumns = 5;
constexpr Spot kBanner{kTop, {0, -84}, 1, Vector2{460, 212} * 0.85f};

// `offset` is from the middle of that chapter's niche.
Spot InNiche(int index, Vector2 offset = {}, Vector2 size = {}) {
    const Vector2 cell{static_cast<float>(index % kColumns), static_cast<float>(index / kColumns)};
    return {.offset = Vector2{-380, 84} + Scale(cell, {190, -262}) + offset, .size = size};
}

// A niche for each chapter, with its creature as far as it has grown and its stars.
// There is nothing to do but look, and go back to the title.
class ScHallOfFame final : public Menu {
public:
    void Inject(Container& container) override {
        Menu::Inject(container);
        const auto& profile = container.Resolve<profiles::IProfile>();
        Progression& progress = container.Resolve<ProgressionManager>().Progression();
        for (int index = 0; const ChapterPrototype& chapter : container.Resolve<ChapterBank>().chapters) {
            const int stars = progress.GetOrCreateBundle().GetOrCreateChapter(index).Stars();
            m_Niches.push_back(
                {SmallCreature(index + 1, FindLastUnlockedLevelIndexForChapter(profile, progress, index)),
                 fmt::format("{}/{}", stars, chapter.starMax)});
            ++index;
        }
    }

private:
    struct Niche {
        std::string creature;
        std::string stars;
    };

    void InternalAwake() override { CreateBackButton("Intro"); }
    void Update() override { InternalUpdate(); }

    void OnGUI() override {
        Menu::OnGUI();
        DrawWords(kBanner, TextManager::Instance().Get("HallOfFame.Title"), {40, kPaper, 300});
        for (int index = 0; const Niche& niche : m_Niches) {
            DrawPicture(InNiche(index), "Scenes/ScHallOfFame/Niche");
            DrawPicture(InNiche(index, {0, 14}, kSmallCreatureSize * 0.68f), niche.creature);
            DrawWords(InNiche(index++, {20, -76}), niche.stars, {26, kInk, 100});
        }
        ButtonManager::Instance().OnGUI();
    }

    std::vector<Niche> m_Niches;
};

const SceneEntry entry{"ScHallOfFame", [](Scene& scene) {
                           scene.CreateObject("Camera").AddComponent<Camera>();
                           PlacePanorama(scene.CreateObject("Background"), "Scenes/ScHallOfFame/Background");
                           PlacePicture(scene.CreateObject("Banner"), "Images/Tutorial/NewPowerN", kBanner);
                           scene.CreateObject("Menu").AddComponent<ScHallOfFame>();
                       }};

}  // namespace
}  // namespace shell
