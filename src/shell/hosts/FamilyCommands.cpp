#include "shell/hosts/FamilyCommands.h"

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/tasks/Waits.h"
#include "framework/scenes/ISceneContextLoader.h"
#include "gui/menu/FadeInOutTransitioner.h"
#include "gui/menu/Menu.h"
#include "hub/core/SceneTransitioner.h"
#include "shell/title/IntroMenu.h"

namespace shell {

using namespace engine;
using namespace framework;

// The tasks here are no members: a load goes on whatever becomes of those who have asked for it.
namespace {

constexpr char kTitleScene[] = "Intro";

ISceneContextLoader& LoaderOf(const Scene& scene) {
    return SceneContext::Of(scene)->GetContainer()->Resolve<ISceneContextLoader>();
}

Task<> LoadGame(std::string profileContext, std::string landing) {
    Scene* const context = co_await Scenes::LoadAsync(profileContext);
    co_await LoaderOf(*context).LoadSceneAsync(landing, LoadSceneMode::Single, LoadSceneRelationship::Child);
    if (Scene* const loaded = Scenes::Find(landing)) Scenes::SetActive(*loaded);
}

Task<> GoToTitle(ISceneContextLoader* loader) {
    gui::FadeInOutTransitioner& fader = gui::Menu::Fader();
    fader.SetDefaultTexture();
    fader.SetFastFading(false);
    fader.FadeOut();
    co_await WaitUntil([] { return gui::Menu::IsFadeComplete(); });
    co_await loader->LoadSceneAsync(kTitleScene, LoadSceneMode::Single, LoadSceneRelationship::Sibling);
}

}  // namespace

Task<> StartGameCommand::Execute(CancellationToken, Progress) {
    return LoadGame(profileContext.SceneName(), landing.SceneName());
}

Task<> LoadGameSettingsMenuCommand::Execute(CancellationToken token, Progress progress) {
    return LoadSceneCommand(sceneName, LoadSceneMode::Single).Execute(std::move(token), std::move(progress));
}

Task<> BeforeShowUIModalCommand::Execute(CancellationToken, Progress) {
    Log::Info("BeforeShowUIModalCommand");
    IntroMenu::DisableGUI = true;
    // The hub's own screens have no game to pause.
    const Scene& active = Scenes::Active();
    if (hub::SceneExtensions::IsTovariFamilyScene(active) || !SceneContext::Of(active)) return CompletedTask();
    return ISceneContextLoader::IsLoaded(kTitleScene) ? CompletedTask() : GoToTitle(&LoaderOf(active));
}

Task<> AfterCloseUIModalCommand::Execute(CancellationToken, Progress) {
    Log::Info("AfterCloseUIModalCommand");
    IntroMenu::DisableGUI = false;
    return CompletedTask();
}

Task<> ClearGameDataCommandScriptableObject::Execute(CancellationToken, Progress) {
    const std::filesystem::path oldSettings = Folders::PersistentData() / "PlayerPrefs.txt";
    if (std::filesystem::exists(oldSettings)) Files::WriteSafely(oldSettings, "");
    return CompletedTask();
}

void SceneLoader::Start() {
    Scenes::LoadAsync(scene.SceneName());
}

}  // namespace shell
