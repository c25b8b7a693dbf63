/*
 * Sets up the launchpad's scene and joins its view to the rest of the program. The scene entry
 * creates the controller, gives it the catalogue's apps and the view, and adds the component that
 * launches it on Start. Launch listens to the view's events before it fills the view. A tap comes
 * back as a bundle id, which Play looks up in appItems and passes on to OpenApp.
 */
#include "hub/screens/launchpad/LaunchpadViewController.h"

#include "engine/app/Application.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "framework/analytics/AppInfoUtility.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/kit/FocusRing.h"
#include "hub/core/HubTexts.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/screens/launchpad/FamilyCatalogue.h"
#include "hub/screens/launchpad/TovariFamilyManagerAppSwitchExtension.h"

namespace hub {

using namespace engine;

namespace {

constexpr int kFramesPerSecond = 60;

// The launch reads both appItems and screen, so they have to be set here, before Start runs.
const SceneEntry entry{"TovariFamilyLaunchpad", [](Scene& scene) {
                           UseHubTexts(scene);
                           SceneObject& object = scene.CreateObject("Controller");
                           auto& screen = object.AddComponent<LaunchpadViewController>();
                           screen.appItems = FamilyCatalogue::Load().appItems;
                           object.AddComponent<TovariFamilyLaunchpadController>().launchpadViewController = screen;
                           Ref<LaunchpadView> view;
                           ui::Mount(ui::Embed<LaunchpadView>("Launchpad").Into(view), scene);
                           screen.screen = view;
                           ui::Mount(framework::kit::FocusRing::Layer(), scene);
                       }};

}  // namespace

void LaunchpadViewController::Launch(const ScreenLaunchDataPtr&) {
    // Without this, a second launch would leave the old subscriptions in place, and one tap would
    // play twice.
    m_Listening.Clear();
    const auto play = WhileAlive([this](const std::string& bundleId) { Play(bundleId); });
    m_Listening.Add(Screen()->OnPlay.Subscribe(play));
    // What is missing is found by OpenApp.
    m_Listening.Add(Screen()->OnDownload.Subscribe(play));

    // A copy, so that appItems keeps the order of the catalogue.
    LaunchpadAppReel::Apps apps = appItems;
    const auto isRunning = [](const LaunchpadAppItem& item) {
        return item.CurrentPlatformUri() == framework::AppInfoUtility::GetBundleId();
    };
    if (const auto running = std::ranges::find_if(apps, isRunning); running != apps.end()) {
        // Rotating keeps the cycle of the apps: A B C D with C running becomes C D A B. If the
        // running app isn't among them, the order stays.
        std::ranges::rotate(apps, running);
    }
    Screen()->Initalize(std::move(apps));
    // Remembered once. A second launch would otherwise take our own 60 for the rate to go back to.
    if (!targetFrameRate) targetFrameRate = Application::TargetFrameRate();
    Application::SetTargetFrameRate(kFramesPerSecond);
}

void LaunchpadViewController::OnDestroy() {
    if (targetFrameRate) Application::SetTargetFrameRate(*targetFrameRate);
}

void LaunchpadViewController::Play(const std::string& bundleId) {
    // Either platform's id will do, so the lookup needn't know which one the view has sent.
    const auto fits = [&](const LaunchpadAppItem& item) {
        return item.iOSBundleId == bundleId || item.androidPackageName == bundleId;
    };
    const auto item = std::ranges::find_if(appItems, fits);
    if (item == appItems.end()) return Log::Error("Failed to Open or Find app with bundleId " + bundleId);
    // The action is for a tap on the running app itself. It holds the manager and not this
    // controller.
    TovariFamilyManagerAppSwitchExtension::OpenApp(*Manager, *item, [manager = Manager] { manager->GoToGame(true); });
}

Task<> TovariFamilyLaunchpadController::Launch() {
    const ScreenCompletionPtr status =
        co_await launchpadViewController->Launch(*TovariFamilyManager::Instance(), {}).First();
    Log::Info("The launchpad has completed with " + TypeName(typeid(*status)));
}

void LaunchpadButton::Start() {
    Object().GetComponent<Button>()->onClick.Add(*this, [] { GoToLaunchpad(); });
}

void LaunchpadButton::GoToLaunchpad() {
    TovariFamilyManager& manager = *TovariFamilyManager::Instance();
    // Without analytics the event is left out, and the way to the launchpad stays the same.
    if (manager.Analytics) manager.Analytics->LogEvent("Open Launchpad");
    manager.GoToLaunchpadMenu(true);
}

}  // namespace hub
