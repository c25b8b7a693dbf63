/*
 * Follows the scenes as they load: a game menu gets the status scene loaded on top of it, and once
 * that has arrived the menu is made the active scene.
 */
#include "shell/hosts/StatusOverGame.h"

#include <algorithm>

#include "accounts/base/Scenes.h"
#include "framework/scenes/ISceneContextLoader.h"

namespace shell {

using namespace engine;
using namespace framework;

bool IsGameMenu(std::string_view scene) {
    constexpr std::string_view kMenus[] = {"Intro", "ScMenuChap", "ScMenuLevel", "ScMenuChapPractice",
                                           "ScMenuLevelPractice"};
    // Whole names are compared, so a scene whose name merely begins like a menu's doesn't count.
    return std::ranges::count(kMenus, scene) > 0;
}

void StatusOverGame::Initialize() {
    Scenes::SceneLoaded().Add(*this, [this](const std::string& name) { OnSceneLoaded(name); });
}

void StatusOverGame::OnSceneLoaded(const std::string& name) {
    if (name == accounts::kStatusScene) {
        // What the game makes from now on is the game's.
        if (Scene* const game = Scenes::Find(m_Game)) Scenes::SetActive(*game);
        return;
    }
    Scene* const scene = Scenes::Find(name);
    const SceneContext* const context = scene ? SceneContext::Of(*scene) : nullptr;
    if (!context || !IsGameMenu(name)) return;
    // Set before the load begins, because the branch above reads it when the status scene arrives
    // in a later call.
    m_Game = name;
    context->GetContainer()->Resolve<ISceneContextLoader>().LoadSceneAsync(
        accounts::kStatusScene, LoadSceneMode::Additive, LoadSceneRelationship::Child);
}

}  // namespace shell
