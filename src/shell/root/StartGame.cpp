#include "shell/root/StartGame.h"

#include <fmt/format.h>

#include "accounts/base/Scenes.h"
#include "engine/app/CommandLine.h"
#include "engine/core/Errors.h"
#include "engine/core/Guarded.h"
#include "engine/core/Json.h"
#include "engine/files/Preferences.h"
#include "engine/os/Links.h"
#include "framework/scenes/SceneContext.h"
#include "framework/settings/SettingsAsset.h"
#include "hub/launch/IntroScene.h"
#include "hub/launch/TestConfigurationView.h"
#include "hub/launch/TovariFamilyLaunchController.h"
#include "shell/hosts/School.h"
#include "shell/hosts/StatusOverGame.h"
#include "shell/root/AppContextScriptableInstaller.h"
#include "shell/root/ProfileContextScene.h"

namespace gui {

inline engine::EnumNames<ServiceLayer> NamesOf(ServiceLayer) {
    return {{ServiceLayer::Default, "default"}, {ServiceLayer::Corvane, "school"}, {ServiceLayer::Tovari, "family"}};
}

}  // namespace gui

namespace shell {

using namespace engine;
using framework::SceneContext;
using gui::ServiceLayer;

namespace {

constexpr const char* kTitleScene = "Intro";
// The preference that remembers the world that was last played on this data folder, where the settings choose another.
constexpr const char* kLastHost = "LastHost";

const Option host{"--host", "NAME", "the world around the game: default, which is none, school, or family",
                  OptionFor::Players};

struct HostChoice {
    ServiceLayer serviceLayer = ServiceLayer::Default;
    ENGINE_FIELDS(serviceLayer)
};

const framework::SettingsAsset<HostChoice> hostChoice{"AppContextScriptableInstaller"};

// They are nothing without the hub, so it comes with them.
std::vector<framework::SceneField> ScenesOfFamily() {
    std::vector<framework::SceneField> scenes;
    for (const char* name : {"OnboardingProfile", "CreateProfileScene", "GameProfileManagementTest"}) {
        scenes.emplace_back(name);
    }
    for (const std::string& name : Scenes::Names()) {
        if (name.starts_with("Tovari")) scenes.emplace_back(name);
    }
    return scenes;
}

// A link doesn't say which world it means, and the game without a host follows none: so it goes to the last one.
HostChoice ChoiceWithoutOption() {
    HostChoice choice = hostChoice.Load();
    if (!Links::LaunchLink().empty() && Preferences::HasKey(kLastHost)) {
        Guarded("the choice of the host",
                [&] { choice = FromJsonText<HostChoice>(Preferences::GetString(kLastHost)); });
    }
    return choice;
}

void Remember(ServiceLayer chosen) {
    if (chosen == hostChoice.Load().serviceLayer) return Preferences::DeleteKey(kLastHost);
    Preferences::SetString(kLastHost, ToJsonText(HostChoice{chosen}));
}

ServiceLayer ChooseHost(const std::string& firstScene) {
    const auto name = host.Value();
    const HostChoice choice =
        name ? FromJsonText<HostChoice>(Json{{"serviceLayer", *name}}.dump()) : ChoiceWithoutOption();
    const AppContextScriptableInstaller root{.serviceLayer = choice.serviceLayer,
                                             .serviceLayerSelections = {{ScenesOfFamily(), ServiceLayer::Tovari}}};
    return root.ChooseServiceLayer(firstScene);
}

// The game's scenes need a child who plays, and with a host there is none before its own scenes have asked.
void RequireOwnScene(ServiceLayer chosen, const std::string& scene) {
    const std::vector<framework::SceneField> own =
        chosen == ServiceLayer::Tovari
            ? ScenesOfFamily()
            : std::vector<framework::SceneField>{accounts::kLoginScene, accounts::kMainMenuScene,
                                                 accounts::kProfileManagementScene, accounts::kStatusScene};
    if (std::ranges::count(own, scene, &framework::SceneField::SceneName) > 0) return;
    throw ArgumentError(fmt::format("The scene {} can't be the first one with {} as the host", scene,
                                    chosen == ServiceLayer::Tovari ? "the family" : "the school"));
}

// The school's services join those of the game, and the login is a scene like any other.
void StartSchool(const std::string& firstScene) {
    const accounts::AccountServicesScriptableInstaller school = SchoolBuild();
    const std::string& scene = firstScene.empty() ? school.StartScene().SceneName() : firstScene;
    SceneContext::CreateRoot([&](Container& root) {
        AppContextScriptableInstaller{.serviceLayer = ServiceLayer::Corvane}.InstallBindings(root, scene);
        school.InstallBindings(root);
        root.Bind<StatusOverGame>();
    });
    SceneContext::LoadScene(scene, LoadSceneMode::Single, {});
}

// The hub's first scene brings the hub and the game. A scene of the hub that is asked for follows the launch.
void StartFamily(const std::string& firstScene) {
    // That one starts the hub itself.
    if (firstScene == hub::kTestConfigurationScene) return void(Scenes::Load(firstScene));
    Scenes::Load(hub::kIntroScene);
    if (firstScene == hub::kIntroScene) return;
    Scenes::FindComponent<hub::TovariFamilyLaunchController>()->firstScene = firstScene;
}

}  // namespace

void StartHost(const std::string& firstScene, const profiles::Profile& player) {
    const ServiceLayer chosen = ChooseHost(firstScene);
    if (firstScene.empty()) {
        Remember(chosen);
    } else if (chosen != ServiceLayer::Default) {
        RequireOwnScene(chosen, firstScene);
    }
    switch (chosen) {
    case ServiceLayer::Corvane: return StartSchool(firstScene);
    case ServiceLayer::Tovari: return StartFamily(firstScene);
    case ServiceLayer::Default: return StartGame(firstScene.empty() ? kTitleScene : firstScene, {}, player);
    }
}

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
