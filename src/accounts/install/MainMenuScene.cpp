#include "accounts/base/SceneCustomizer.h"
#include "accounts/base/Scenery.h"
#include "accounts/base/Scenes.h"
#include "accounts/dialogs/UserDialogManager.h"
#include "accounts/install/AccountServicesScriptableInstaller.h"
#include "accounts/mainmenu/AboutDialog.h"
#include "accounts/mainmenu/AppUpdateNotifierViewController.h"
#include "accounts/mainmenu/MainMenuController.h"
#include "accounts/mainmenu/QuitApplicationOnEscapeController.h"
#include "accounts/profiles/ProfileSelectorController.h"
#include "accounts/profiles/ProfileViewInstallers.h"
#include "accounts/profiles/ViewHelpers.h"
#include "accounts/reporting/DiagnosticsReporterMonoCommand.h"
#include "accounts/status/StatusCorner.h"
#include "accounts/teacher/TeacherModeToggle.h"
#include "framework/analytics/AnalyticsComponents.h"
#include "framework/kit/FocusRing.h"
#include "framework/scenes/SceneContext.h"

namespace accounts {
namespace {

using namespace engine;
using namespace engine::ui;

// Where a teacher or a parent lands after the login, and comes back to after every game.
void Build(Scene& scene) {
    SceneObject& controllers = scene.CreateObject("Controllers");
    auto& controller = controllers.AddComponent<MainMenuController>();
    Mount(Island(), scene);
    Mount(Embed<MainMenuView>("MainMenu").Into(controller.screen), scene);
    MainMenuView& menu = *controller.screen;
    controllers.AddComponent<ProfileSelectorController>().profileSelectorView = menu.ProfileSelector();
    menu.ProfileSelector().Object().AddComponent<ProfileViewContext>(
        ProfileViewRefresherInstaller{.refreshOnSelected = true});
    menu.ProfilesButton().AddComponent<TeacherModeSceneLoader>(kProfileManagementScene);
    auto& about = Node::Get<AboutDialog>(Mount(Embed<AboutDialog>("About"), scene));
    about.ReportButton().AddComponent<DiagnosticsReporterMonoCommand>();
    menu.AboutButton().AddComponent<ViewLauncher>().view = about;
    auto& navigation = controllers.AddComponent<framework::NavigationAnalyticsController>();
    navigation.sceneName = kMainMenuScene;
    for (SceneObject* way : {&menu.ProfilesButton(), &menu.AboutButton()}) {
        navigation.buttons.push_back({.name = "MainMenu", .component = Node::Get<Button>(*way)});
    }
    auto& customization = SceneCustomizationContainer::AddTo(scene);
    Mount(Embed<StatusCorner>("Corners", StatusPlace::MainMenu), scene);
    Mount(framework::kit::FocusRing::Layer(), scene);

    const auto install = [&](Container& own) {
        UserDialogSystemMonoInstaller(scene).InstallBindings(own);
        QuitApplicationOnEscapeControllerInstaller().InstallBindings(own);
        AppUpdateNotifierInstaller{menu.UpdateBadge()}.InstallBindings(own);
        AppUpdateNotifierTeacherModeInstaller().InstallBindings(own);
        customization.InstallBindings(own);
        LoginAccessSceneInstaller().InstallBindings(own);
    };
    framework::SceneContext::Create(scene, {.install = install});
}

const SceneEntry entry{kMainMenuScene, Build};

}  // namespace
}  // namespace accounts
