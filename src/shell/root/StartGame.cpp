#include "shell/root/StartGame.h"

#include "framework/scenes/SceneContext.h"
#include "profiles/Profile.h"
#include "shell/root/AppContextScriptableInstaller.h"
#include "shell/root/ProfileContextScene.h"

namespace shell {
namespace {

using namespace engine;
using framework::SceneContext;

void BindDefaultProfile(Container& container) {
    container.BindInstance(std::make_shared<profiles::Profile>()).As<profiles::IProfile>();
}

}  // namespace

void StartGame(const std::string& firstScene, const framework::Installer& bindingsOfFirstScene) {
    SceneContext::CreateRoot(
        [&](Container& root) { AppContextScriptableInstaller().InstallBindings(root, firstScene); });
    const SceneContext& profile =
        SceneContext::LoadScene(kProfileContextScene, LoadSceneMode::Single, {.extraBindings = BindDefaultProfile});
    if (firstScene == kProfileContextScene) return;
    SceneContext::LoadScene(firstScene, LoadSceneMode::Additive,
                            {.parents = {profile.GetContainer()}, .extraBindings = bindingsOfFirstScene});
}

}  // namespace shell
