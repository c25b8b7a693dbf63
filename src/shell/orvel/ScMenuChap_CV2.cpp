/*
 * Builds and runs the chapter choice. InternalAwake fills a table of pictures, places and open
 * states, which Update tests for presses and OnGUI draws. The chosen island is not kept here but
 * in the chapter manager, under the bundle key, so Choose writes it there and the marker follows
 * on the next drawing.
 */
#include <fmt/core.h>

#include <array>

#include "engine/core/Guarded.h"
#include "engine/core/Time.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "gui/input/MouseFinger.h"
#include "gui/screen/GUIUtility.h"
#include "levels/ChapterManager.h"
#include "levels/ProgressionManager.h"
#include "shell/menus/ChapterChoice.h"
#include "shell/menus/SceneArt.h"
#include "shell/orvel/OrvelMenu.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;

// Top left corners, in reference units.
constexpr std::array<Vector2, 5> m_IslandsPos{{{42, 30}, {457, 12}, {45, 316}, {285, 589}, {640, 430}}};
// Follows the table of corners; each island also needs a picture, numbered from 1.
constexpr int kIslands = m_IslandsPos.size();
constexpr float kBobHeight = 6;
constexpr float kBobSpeed = 10;

// Five islands in the sea, the closed ones with a padlock. A press on an open one brings the marker there,
// and a press on the marker's opens its level map. Left alone the marker bobs.
class ScMenuChap_CV2 final : public OrvelMenu {
    struct Island {
        const Texture* m_IslandTxt = nullptr;
        Rect m_IslandRect;
        bool isOpen = false;
    };

    void InternalAwake() override {
        OrvelMenu::InternalAwake();
        CreateBackButton("Intro");
        levels::Progression& progress = m_Services->Resolve<levels::ProgressionManager>().Progression();
        for (int index = 0; index < kIslands; ++index) {
            const Texture* const picture = Texture::Load(fmt::format("Images/MenuChapter/ile{}", index + 1));
            // Whether a chapter is open is read once, here. A later change in the progression
            // shows when the scene is built again.
            m_LIsland[index] = {picture, Rect::At(m_IslandsPos[index], SizeOf(picture)),
                                ChapterIsOpen(progress, index)};
        }
        // OnGUI uses the current island as an index into m_LIsland, so a stored 5 is brought down
        // to 4, the last one.
        m_Chapters->SetCurrentIsland(std::min(CurrentIsland(), kIslands - 1), m_BundleKey);
    }

    void Update() override {
        if (InternalUpdate()) return;
        // The back button lies on a corner of the first island's picture.
        if (backButton->m_HasBeenClicked) return;
        for (int index = 0; index < kIslands; ++index) {
            const Rect place = GUIUtility::AdaptToScreenRect(m_LIsland[index].m_IslandRect);
            // One press chooses one island at most; where pictures overlap, the lower index gets
            // it.
            if (MouseFinger::TestButtonDown(place)) return Choose(index);
        }
    }

    void Choose(int index) {
        if (!m_LIsland[index].isOpen) return;
        // With the marker on 0, a first press on 2 merely stores 2, and a second one goes on to
        // open the chapter.
        if (index != CurrentIsland()) return m_Chapters->SetCurrentIsland(index, m_BundleKey);
        // The map is loaded only if the chapter could be started. CurrentIsland() equals the index
        // by now, so LoadLevelMap picks the right scene.
        if (Guarded("opening a chapter", [&] { StartChapter_LL(*m_Services, index); })) LoadLevelMap();
    }

    void OnGUI() override {
        const Texture* const padlock = Texture::Load("Images/Fx/cadenas");
        for (const Island& island : m_LIsland) {
            DrawAt(island.m_IslandRect.Position(), island.m_IslandTxt);
            if (!island.isOpen) DrawAt(island.m_IslandRect.Center() - SizeOf(padlock) / 2, padlock);
        }
        // Since y points down, the marker starts its swing 6 units above the island's centre and
        // sinks to 6 below, about once in 0.63 seconds.
        const Vector2 bob{0, -kBobHeight * std::cos(kBobSpeed * Time::Now())};
        DrawPawn(m_LIsland[CurrentIsland()].m_IslandRect.Center() + bob);
        // Buttons come last so that they lie over the islands, the back button above all.
        Menu::OnGUI();
        ButtonManager::Instance().OnGUI();
    }

    std::array<Island, kIslands> m_LIsland;
};

const SceneEntry entry{"ScMenuChapitre_CV2", [](Scene& scene) {
                           scene.CreateObject("Camera").AddComponent<Camera>();
                           PlacePanorama(scene.CreateObject("Fond"), "Images/fond/water");
                           scene.CreateObject("Menu").AddComponent<ScMenuChap_CV2>();
                       }};

}  // namespace
}  // namespace shell
