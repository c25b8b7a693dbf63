/*
 * Derives the menu scene's name and the suffix from the edition. `Max` is recorded too, but leaves
 * both strings as they were.
 */
#include "gui/app/PrefMgr.h"

#include "engine/core/StaticReset.h"

namespace gui {
namespace {

const engine::StaticReset reset{[] { PrefMgr::SetGame(PrefMgr::Game::CV); }};

}  // namespace

void PrefMgr::SetGame(Game game) {
    m_Game = game;
    if (game == Game::Max) return;
    m_Game_MenuChapitre = game == Game::CV ? "ScMenuChap" : "ScMenuChapitre_CV2";
    m_Game_Suffix = game == Game::CV ? "" : "_CV2";
}

}  // namespace gui
