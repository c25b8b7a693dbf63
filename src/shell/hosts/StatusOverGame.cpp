#include "shell/hosts/StatusOverGame.h"

#include <algorithm>

#include "accounts/status/StatusScene.h"
#include "framework/scenes/ISceneContextLoader.h"

namespace shell {

using namespace engine;
using namespace framework;

namespace {

constexpr const char* kMenus[] = {"Intro", "ScMenuChap", "ScMenuLevel", "ScMenuChapPractice", "ScMenuLevelPractice"};

}  // namespace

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
    if (!context || std::ranges::count(kMenus, name) == 0) return;
    m_Game = name;
    context->GetContainer()->Resolve<ISceneContextLoader>().LoadSceneAsync(
        accounts::kStatusScene, LoadSceneMode::Additive, LoadSceneRelationship::Child);
}

}  // namespace shell
