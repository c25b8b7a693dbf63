#include "shell/root/StartGame.h"

#include "framework/scenes/SceneContext.h"
#include "shell/root/AppContextScriptableInstaller.h"
#include "shell/root/ProfileContextScene.h"

namespace shell {

using namespace engine;
using framework::SceneContext;

void StartGame(const std::string& firstScene, const framework::Installer& bindingsOfFirstScene,
               const profiles::Profile& player) {
    const auto bindPlayer = [&](Container& container) {
        container.BindInstance(std::make_shared<profiles::Profile>(player)).As<profiles::IProfile>();
    };
    SceneContext::CreateRoot(
        [&](Container& root) { AppContextScriptableInstaller().InstallBindings(root, firstScene); });
    const SceneContext& profile =
        SceneContext::LoadScene(kProfileContextScene, LoadSceneMode::Single, {.extraBindings = bindPlayer});
    if (firstScene == kProfileContextScene) return;
    SceneContext::LoadScene(firstScene, LoadSceneMode::Additive,
                            {.parents = {profile.GetContainer()}, .extraBindings = bindingsOfFirstScene});
}

}  // namespace shell
