/*
 * Fills the first scene with one object that carries the hub's components, one for QAGUI, and the
 * splash. The product passes through to the installer, and the splash is mounted last, when the
 * hub's object is already complete.
 */
#include "hub/launch/IntroScene.h"

#include "engine/canvas/Node.h"
#include "framework/views/SpinnerView.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/dialogs/UserChoiceDialog.h"
#include "hub/launch/TovariFamilyLaunchController.h"
#include "hub/remote/GameTimeTracker.h"
#include "hub/screens/dialogs/ParentsGateDialog.h"
#include "hub/screens/dialogs/RateAppDialog.h"
#include "hub/screens/gameprofiles/QuickGameProfileMenuLauncher.h"
#include "hub/screens/profiles/AvatarStore.h"
#include "hub/screens/widgets/QAGUI.h"
#include "hub/screens/widgets/SafeAreaAids.h"

namespace hub {

using namespace engine;
using namespace engine::ui;

namespace {

// In this order: the installer comes first, and whatever answers a question before whoever asks one.
void BuildHub(SceneObject& hub, TovariFamilyInstaller::Product product) {
    hub.AddComponent<TovariFamilyInstaller>(std::move(product));
    auto& manager = hub.AddComponent<TovariFamilyManager>();
    hub.AddComponent<GameTimeTracker>();
    // Dialog providers search the scenes for this component when they are created and throw if
    // there is none, so it has to come before them.
    manager.UserDialogManager = hub.AddComponent<UserDialogManager>();
    // Serves all requests answered with a bool, such as the alert for a lost connection. A second
    // provider for bool would be refused with an ArgumentError.
    hub.AddComponent<UserDialogProvider<bool>>(Embed<UserChoiceDialog>("UserChoiceDialog"));
    hub.AddComponent<ParentsGateDialogProvider>();
    hub.AddComponent<RateAppDialogProvider>();
    hub.AddComponent<RateAppManager>();
    manager.AvatarContentBundle = hub.AddComponent<AvatarStore>();
    hub.AddComponent<QuickGameProfileMenuLauncher>();
    Mount(Embed<framework::SpinnerView>("Busy").Into(manager.Spinner), hub.CreateChild("Waiting"));
}

}  // namespace

void BuildIntroScene(Scene& scene, TovariFamilyInstaller::Product product) {
    BuildHub(scene.CreateObject("TovariFamily"), std::move(product));
    scene.CreateObject("QAGUI").AddComponent<QAGUI>();
    Mount(Embed<TovariFamilyLaunchController>("Splash").With<UISafeArea>(), scene);
}

}  // namespace hub
