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

// The hub's own screens have no game to pause.
bool IsGameInFront() {
    const Scene& active = Scenes::Active();
    return !hub::SceneExtensions::IsTovariFamilyScene(active) && SceneContext::Of(active);
}

bool IsAtTitle() {
    const auto* const title = Scenes::FindComponent<IntroMenu>();
    return title && !title->IsLeavingScene();
}

// The game may be on its way from one screen to the next. It is sent to the title instead, or from there if it is too
// late for that.
Task<> GoToTitle() {
    while (IsGameInFront() && !IsAtTitle()) {
        const Ref<gui::Menu> screen = Scenes::FindComponent<gui::Menu>();
        if (screen) {
            gui::Menu::Fader().SetDefaultTexture();
            screen->LoadScene(kTitleScene);
        }
        co_await WaitUntil([screen] { return !IsGameInFront() || Scenes::FindComponent<gui::Menu>() != screen.Get(); });
    }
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
    return GoToTitle();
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
