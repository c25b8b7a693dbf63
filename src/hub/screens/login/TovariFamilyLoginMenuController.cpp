#include "hub/screens/login/TovariFamilyLoginMenuController.h"

#include "engine/core/Log.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/kit/Kit.h"
#include "hub/core/HubTexts.h"
#include "hub/core/Scenery.h"
#include "hub/core/ScreenOrientationUtility.h"
#include "hub/core/Session.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/screens/login/LoadingScreen.h"
#include "hub/screens/login/LoginScreenViewController.h"
#include "hub/screens/login/SharedLoginScreenViewController.h"
#include "hub/tokens/ILoginAccessController.h"

namespace hub {
namespace {

using namespace engine;
using namespace framework::kit;

void Build(Scene& scene) {
    UseHubTexts(scene);
    Mount(Layer("Ground", depth::kHostScreen, {Voyage()}), scene);

    SceneObject& menu = scene.CreateObject("LoginMenu");
    auto& loading = menu.AddComponent<LoadingScreenViewController>();
    auto& sharedLogin = menu.AddComponent<SharedLoginScreenViewController>();
    auto& login = menu.AddComponent<LoginScreenViewController>();
    Mount(Embed<LoadingScreenView>("LoadingScreen").Into(loading.screen), scene);
    Mount(Embed<SharedLoginScreenView>("SharedLoginScreen").Into(sharedLogin.screen), scene);
    Mount(Embed<LoginScreenView>("LoginScreen").Into(login.screen), scene);
    loading.Screen()->others = {sharedLogin.screen, login.screen};

    auto& controller = menu.AddComponent<TovariFamilyLoginMenuController>();
    controller.loadingScreen = loading;
    controller.sharedLoginScreen = sharedLogin;
    controller.loginScreen = login;
    scene.CreateObject("Choices").AddComponent<AuthenticationChoicesDialogProvider>();
    scene.CreateObject("Benefits").AddComponent<AuthenticationBenefitsDialogProvider>();
    Mount(FocusRing::Layer(), scene);
}

const SceneEntry entry{"TovariFamilyLoginMenu", Build};

}  // namespace

void TovariFamilyLoginMenuController::Initialize() {
    Log::Info("TovariFamilyLoginMenuController loaded");
    manager = TovariFamilyManager::Instance();
    GoToLogin();
}

void TovariFamilyLoginMenuController::GoToLogin() {
    Log::Info("TovariFamilyLoginMenuController.GoToLogin");
    if (Destination == LoginScreenLaunchData::Actions::SharedLoginOnly) {
        SkipSharedLogin = false;
        SkipWebLogin = true;
    }
    if (SkipSharedLogin && SkipWebLogin) throw ArgumentError("Cannot skip shared login and web login!");
    Log::Info(SkipSharedLogin ? "Going to web login" : "Going to shared login");
    SkipSharedLogin ? LaunchWebLoginScreen() : LaunchSharedLoginScreen();
}

void TovariFamilyLoginMenuController::LaunchLoadingScreen() {
    loadingScreen->Launch(*manager, nullptr).Add(*this, {});
}

Task<> TovariFamilyLoginMenuController::LaunchSharedLoginScreen() {
    co_await ScreenOrientationUtility::AllowAny();
    manager->Analytics->LogEvent("Reach SharedLogin Screen");
    Log::Info("Reach SharedLogin Screen");
    LaunchLoadingScreen();
    bool hasLoggedIn = false;
    try {
        hasLoggedIn = co_await OfferSharedUsers();
    } catch (const Error& error) {
        Log::Exception(error, "the shared login");
    }
    if (!hasLoggedIn && !SkipWebLogin) co_return co_await LaunchWebLoginScreen();
    if (!hasLoggedIn) Log::Info("Login skipped.");
    Finish(hasLoggedIn);
}

Task<bool> TovariFamilyLoginMenuController::OfferSharedUsers() {
    const ScreenCompletionPtr completion =
        co_await sharedLoginScreen->Launch(*manager, std::make_shared<SharedLoginScreenLaunchData>(false)).First();
    const bool isSelected = dynamic_cast<const SharedLoginScreenCompletion&>(*completion).CompletedBySelectingUser;
    Log::Info(fmt::format(
        "Shared Login complete CompletedBySelectingUser: {} LoggedIn: {} IsStubUser: {} SkipWebLogin: {}", isSelected,
        manager->LoginAccessController->LoggedIn(), manager->Session->Data.IsStubUser(), SkipWebLogin));
    co_return (isSelected && HasAccount());
}

Task<> TovariFamilyLoginMenuController::LaunchWebLoginScreen() {
    manager->Analytics->LogEvent("Reach Login Screen");
    Log::Info("Reach Login Screen");
    LaunchLoadingScreen();
    try {
        const auto data = std::make_shared<LoginScreenLaunchData>(Destination, /*ignoreBrowserLoginCookie=*/true);
        co_await loginScreen->Launch(*manager, data).First();
    } catch (const Error& error) {
        Log::Exception(error, "the login screen");
        co_return Finish(false);
    }
    Finish(HasAccount());
}

bool TovariFamilyLoginMenuController::HasAccount() const {
    return manager->LoginAccessController->LoggedIn() && !manager->Session->Data.IsStubUser();
}

void TovariFamilyLoginMenuController::Finish(bool hasLoggedIn) {
    Log::Info(fmt::format("TovariFamilyLoginMenuController.{}", hasLoggedIn ? "OnLoginSuccess" : "OnLoginFailed"));
    loadingScreen->Complete();
    // It may load another scene.
    const Action callback = hasLoggedIn ? OnLoginSuccessCallback : OnLoginFailedCallback;
    if (callback) callback();
}

}  // namespace hub
