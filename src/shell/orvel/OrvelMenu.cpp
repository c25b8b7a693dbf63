/*
 * Holds what the second edition's screens share: the services and bundle key that Inject fetches,
 * the fixed aspect ratio while a screen is open, and drawing in reference units. Inject has to run
 * before anything that asks for the current island, since that goes through m_Chapters and
 * m_BundleKey.
 */
#include "shell/orvel/OrvelMenu.h"

#include "engine/container/Container.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Texture.h"
#include "engine/imgui/GUI.h"
#include "gui/app/PrefMgr.h"
#include "gui/screen/GUIUtility.h"
#include "gui/screen/ScreenManager.h"
#include "levels/ChapterManager.h"
#include "levels/ILevelBundleManager.h"

namespace shell {

using namespace engine;
using namespace gui;

void OrvelMenu::Inject(Container& container) {
    Menu::Inject(container);
    m_Services = &container;
    m_Chapters = &container.Resolve<levels::ChapterManager>();
    m_BundleKey = container.Resolve<levels::ILevelBundleManager>().GetCurrentLevelBundleKey();
}

void OrvelMenu::InternalAwake() {
    PrefMgr::SetGame(PrefMgr::Game::Orvel);
    Screen::KeepAspect(GUIUtility::RefScreen.x / GUIUtility::RefScreen.y);
    ScreenManager::DetectResolution();
}

void OrvelMenu::InternalOnDestroy() {
    // Undoes the ratio set in InternalAwake, then detects the resolution anew for the screen that
    // follows.
    Screen::KeepAspect(std::nullopt);
    ScreenManager::DetectResolution();
}

int OrvelMenu::CurrentIsland() const {
    return m_Chapters->GetCurrentIsland(m_BundleKey);
}

void OrvelMenu::LoadLevelMap() {
    LoadScene(LevelMapScene(CurrentIsland()));
}

std::string LevelMapScene(int chapterIndex) {
    return "ScMenuLevel" + std::to_string(chapterIndex + 1) + "_CV2";
}

void DrawAt(Vector2 corner, const Texture* picture) {
    GUI::DrawTexture(GUIUtility::AdaptToScreenRect(Rect::At(corner, SizeOf(picture))), picture);
}

void DrawPawn(Vector2 foot) {
    const Texture* const pawn = Texture::Load("Images/Fx/AvatarRepere");
    // Half the width and the full height are taken off, so a 40 by 60 picture with its foot at
    // (100, 200) has its corner at (80, 140).
    DrawAt(foot - Scale(SizeOf(pawn), {0.5f, 1}), pawn);
}

}  // namespace shell
