// What stands in the scene in which everybody logs in, and who leads through it.

#include "accounts/base/SceneCustomizer.h"
#include "accounts/base/Scenery.h"
#include "accounts/base/Scenes.h"
#include "accounts/dialogs/UserDialogManager.h"
#include "accounts/flow/LoginAccessTeacherMenuView.h"
#include "accounts/flow/TeacherStudentLoginFlowController.h"
#include "accounts/install/AccountServicesScriptableInstaller.h"
#include "accounts/profiles/ProfileViewInstallers.h"
#include "accounts/status/OutdatedAppDialogController.h"
#include "accounts/status/StatusCorner.h"
#include "framework/kit/FocusRing.h"
#include "framework/scenes/SceneContext.h"

namespace accounts {
namespace {

using namespace engine;
using namespace engine::ui;

// Mounts a screen with its controller beside it.
template <class Controller, class View>
Controller& AddScreen(Scene& scene, const char* name) {
    // The controller sits on the same object as the view, which is why both can be fetched from
    // the one mounted object. It needs a screen field that accepts the view, and has it filled
    // before the caller gets the controller.
    SceneObject& object = Mount(Embed<View>(name).template With<Controller>(), scene);
    auto& controller = Node::Get<Controller>(object);
    controller.screen = Node::Get<View>(object);
    return controller;
}

void Build(Scene& scene) {
    // What is mounted later lies further in front, so the order below matters: the island at the
    // back, then the screens, the dialog and the corners, with the busy spinner and the focus ring
    // last.
    Mount(Island(), scene);
    auto& userType = AddScreen<UserTypeSelectionMenuController, UserTypeSelectionMenuView>(scene, "UserTypeSelection");
    auto& welcomeBack = AddScreen<WelcomeBackMenuController, WelcomeBackMenuView>(scene, "WelcomeBack");
    welcomeBack.Object().AddComponent<ProfileViewContext>(ProfileViewRefresherInstaller());
    auto& joinClass = AddScreen<JoinClassMenuController, JoinClassMenuView>(scene, "JoinClass");
    auto& avatar = AddScreen<AvatarSelectionMenuController, AvatarSelectionMenuView>(scene, "AvatarSelection");
    auto& firstClass = AddScreen<UnconventionalOnboardingMenuController, UnconventionalOnboardingMenuView>(
        scene, "UnconventionalOnboarding");
    firstClass.Object().AddComponent<ProfileViewContext>(ProfileUserRefresherInstaller());
    auto& teacherLogin =
        Node::Get<LoginAccessTeacherMenuView>(Mount(Embed<LoginAccessTeacherMenuView>("TeacherLogin"), scene));

    // The dialog's controller goes into a field of the user type controller, so that screen has to
    // be added before this one.
    const Node outdatedApp =
        Embed<LoginAccessSimpleDialogView>("OutdatedApp", LoginAccessSimpleDialogView::OutdatedApp())
            .With<OutdatedAppDialogController>()
            .Into(userType.outdatedAppDialogController);
    Mount(outdatedApp, scene);
    auto& customization = SceneCustomizationContainer::AddTo(scene);
    // Its keypad opens in front of that dialog.
    Mount(Embed<StatusCorner>("Corners", StatusPlace::Login), scene);
    // Only its cards turn, and the island stays in sight.
    const auto hideBackdrop = [](SceneObject& busy) { Node::Get<SceneObject>(busy, "Backdrop").SetActive(false); };
    auto& busy =
        Node::Get<framework::SpinnerView>(Mount(Embed<framework::SpinnerView>("Busy").Then(hideBackdrop), scene));
    Mount(framework::kit::FocusRing::Layer(), scene);

    const auto install = [&](Container& own) {
        UserDialogSystemMonoInstaller(scene).InstallBindings(own);
        // The scene owns the screens and the spinner, so they are lent to the container, which
        // must not destroy them.
        own.BindBorrowed(userType);
        own.BindBorrowed(welcomeBack);
        own.BindBorrowed(joinClass);
        own.BindBorrowed(avatar);
        own.BindBorrowed(firstClass);
        own.BindBorrowed(teacherLogin);
        own.BindBorrowed(busy);
        customization.InstallBindings(own);
        // Comes last, after the screens, dialogs and customization that the services listed for
        // this scene may ask for.
        LoginAccessSceneInstaller().InstallBindings(own);
    };
    // Created once everything is mounted, since install refers to the screens, the spinner and the
    // customization made above.
    framework::SceneContext::Create(scene, {.install = install});
}

// Ties Build to the login scene's name in a static object, so no function in this namespace has to
// call Build.
const SceneEntry entry{kLoginScene, Build};

}  // namespace
}  // namespace accounts
