/*
 * Builds the main menu scene and registers it under its name. Build creates the controllers,
 * mounts the view and the layers around it, and then creates the context that binds the services.
 * The controller's reference to the screen ties these steps together: mounting fills it, and the
 * later steps take the selector, the About button and the update badge from it.
 */
#include "accounts/base/Scenery.h"
#include "accounts/dialogs/UserDialogManager.h"
#include "accounts/mainmenu/AboutDialog.h"
#include "accounts/mainmenu/AppUpdateNotifierViewController.h"
#include "accounts/mainmenu/MainMenuController.h"
#include "accounts/mainmenu/QuitApplicationOnEscapeController.h"
#include "accounts/profiles/ProfileSelectorController.h"
#include "accounts/profiles/ViewHelpers.h"
#include "accounts/sessions/UserPlaySessionManager.h"
#include "accounts/status/StatusCorner.h"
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
    // Into writes the mounted view to controller.screen, so this has to come before every line
    // that reads the screen.
    Mount(Embed<MainMenuView>("MainMenu").Into(controller.screen), scene);
    controllers.AddComponent<ProfileSelectorController>().profileSelectorView = controller.screen->ProfileSelector();
    controller.screen->AboutButton().AddComponent<ViewLauncher>().view =
        Node::Get<AboutDialog>(Mount(Embed<AboutDialog>("About"), scene));
    Mount(Embed<StatusCorner>("Corners", StatusPlace::MainMenu), scene);
    Mount(framework::kit::FocusRing::Layer(), scene);

    const auto install = [&](Container& own) {
        UserDialogSystemMonoInstaller(scene).InstallBindings(own);
        QuitApplicationOnEscapeControllerInstaller().InstallBindings(own);
        AppUpdateNotifierInstaller{controller.screen->UpdateBadge()}.InstallBindings(own);
        // After the installer of the badge's controller, which this one builds upon.
        AppUpdateNotifierTeacherModeInstaller().InstallBindings(own);
    };
    // Comes last, since the bindings ask the mounted screen for its update badge.
    framework::SceneContext::Create(scene, {.install = install});
}

const SceneEntry entry{kMainMenuScene, Build};

}  // namespace
}  // namespace accounts
