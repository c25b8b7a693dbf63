#include "hub/screens/login/LoginScreenViewController.h"

#include <array>

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/input/Input.h"
#include "engine/tasks/Waits.h"
#include "framework/analytics/AppInfoUtility.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/views/SpinnerView.h"
#include "hub/core/LocalizationProvider.h"
#include "hub/core/ScreenOrientationUtility.h"
#include "hub/core/Session.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilyProductSettings.h"
#include "hub/dialogs/InternetGate.h"
#include "hub/dialogs/UserChoiceDialogExtension.h"
#include "hub/dialogs/UserDialogManager.h"
#include "hub/login/ChildrenLeftBehind.h"
#include "hub/login/LoginService.h"
#include "hub/tokens/Browsers.h"
#include "hub/tokens/ILoginAccessController.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {

using namespace engine;
using Actions = LoginScreenLaunchData::Actions;

namespace {

// In the order of the enum.
constexpr std::array kActionNames{"Login", "Signup", "ChooseSignupLoginOrSkip", "SharedLoginOnly"};

}  // namespace

void LoginScreenViewController::Launch(const ScreenLaunchDataPtr& screenLaunchData) {
    ILoginAccessController& login = *Manager->LoginAccessController;
    m_Listening.Clear();
    m_Listening.Add(login.OnSuccessfulAuthentication().Subscribe(WhileAlive([this](const AuthorizationToken& token) {
        // Else somebody has only refreshed the login that is there.
        if (browserIsVisible) LoginWithBrowserToken(token);
    })));
    m_Listening.Add(login.OnFailedAuthentication().Subscribe(
        WhileAlive([this](const std::string& message) { OnAuthenticationError(message); })));
    m_Listening.Add(Screen()->OnAttemptLoginClick.Subscribe(WhileAlive([this] { OnAttemptClick(Page::Login); })));
    m_Listening.Add(Screen()->OnAttemptSignUpClick.Subscribe(WhileAlive([this] { OnAttemptClick(Page::SignUp); })));
    m_Listening.Add(Screen()->OnCancelLoginClick.Subscribe(WhileAlive([this] { OnCancelLoginClick(); })));
    m_Listening.Add(Screen()->OnRetryLoginClick.Subscribe(WhileAlive([this] { ShowOptionsOrForceLogin(); })));

    const BackendSettings& settings = Manager->BackendSettings();
    Screen()->UseFullscreenBrowser =
        settings.UseFullScreenBrowser() &&
        backend::BrowserUtils::IsEmbedded(settings.oauthSettings, backend::BrowserUtils::kThisPlatform);
    Log::Info(fmt::format("LoginScreenViewController launch  UseFullScreenBrowser:{}", Screen()->UseFullscreenBrowser));
    loginScreenLaunchData = std::dynamic_pointer_cast<const LoginScreenLaunchData>(screenLaunchData);
    if (!loginScreenLaunchData) throw MissingObjectError("The login screen isn't told how to start");
    Log::Info(fmt::format("LoginScreenViewController SetupLogin,   loginScreenLaunchData.Action:{}",
                          kActionNames.at(static_cast<std::size_t>(loginScreenLaunchData->Action))));
    ShowOptionsOrForceLogin();
}

Task<> LoginScreenViewController::ShowOptionsOrForceLogin() {
    switch (loginScreenLaunchData->Action) {
    case Actions::Login: co_await ScreenOrientationUtility::ForcePortrait(); co_return OnAttemptClick(Page::Login);
    case Actions::Signup: co_await ScreenOrientationUtility::ForcePortrait(); co_return OnAttemptClick(Page::SignUp);
    case Actions::ChooseSignupLoginOrSkip:
        co_await ScreenOrientationUtility::AllowAny();
        co_return ShowSignUpLoginOrSkipPopup();
    case Actions::SharedLoginOnly:
        throw InvalidOperationError("You are not suppose to reach this view when SharedLoginOnly!");
    }
}

// --- Choosing

void LoginScreenViewController::ShowSignUpLoginOrSkipPopup() {
    using enum AuthenticationChoicesDialogResult;
    AuthenticationChoicesDialogExtension::RequestAuthenticationChoices(*Manager->UserDialogManager)
        .Add(*this, [this](const auto& choice) {
            Analytics()->LogEvent("Authentication Popup Choice", {{"choice:", static_cast<int>(choice)}});
            if (choice == Skip) return ShowSkipAuthenticationPopup();
            OnAttemptClick(choice == Login ? Page::Login : Page::SignUp);
        });
}

void LoginScreenViewController::ShowSkipAuthenticationPopup() {
    using enum AuthenticationBenefitsDialogResult;
    AuthenticationBenefitsDialogExtension::RequestAuthenticationBenefits(*Manager->UserDialogManager)
        .Add(*this, [this](const auto& choice) {
            Analytics()->LogEvent("Authentication Benefits Popup Choice", {{"choice:", static_cast<int>(choice)}});
            if (choice == Skip) return Complete();
            OnAttemptClick(choice == Login ? Page::Login : Page::SignUp);
        });
}

// --- The page in the browser

void LoginScreenViewController::OnAttemptClick(Page page) {
    authenticationAction = page == Page::Login ? "Log In" : "Create Account";
    Analytics()->LogEvent("Authenticate Popup Choice", {{"authentication_action", authenticationAction}});
    // Offline there is an account from the start, and no page to log in on.
    const bool isOffline = Manager->BackendSettings().backendEnvironment == BackendEnvironment::stub;
    if (isOffline && Manager->LoginAccessController->LoggedIn() && !Session().Data.IsStubUser()) return Complete();
    if (Manager->IsInternetReachable()) {
        LaunchBrowserLater(page);
    } else {
        ShowNoConnectionPopup(WhileAlive([this, page] { LaunchBrowser(page); }));
    }
}

void LoginScreenViewController::ShowNoConnectionPopup(std::function<void()> action) {
    Analytics()->LogEvent("Authenticate No Connection Error");
    // Whoever can't go online now goes back to where they came from.
    Keep(Manager->InternetGate->ShowNoConnectionPopup(std::move(action), /*cancelable=*/true,
                                                      WhileAlive([this] { GoBack(); })));
}

Task<> LoginScreenViewController::LaunchBrowserLater(Page page) {
    constexpr float kDelaySeconds = 0.7f;
    co_await Delay(kDelaySeconds);
    co_await LaunchBrowser(page);
}

Task<> LoginScreenViewController::LaunchBrowser(Page page) {
    Subscription busy = Manager->Spinner->ShowFor(this);
    const bool isProven = co_await Manager->LoginService->CanHandOverAccount();
    busy.Cancel();
    const bool isAtRisk = !isProven && Session().Data.IsStubUser() && Manager->ProfileManager->Count() > 0;
    if (isAtRisk && !co_await AgreesToLeaveAccount()) co_return GoBack();
    const bool isHandedOver = isProven && !ChildrenLeftBehind::AreSomeonesAlready(*Manager);
    browserIsVisible = true;
    Screen()->AttemptAuthentication();
    Manager->BackendSettings().oauthSettings.authorizationEndpoint = AddressOf(page, isHandedOver);
    Manager->LoginAccessController->AttemptAuthenticate();
}

// Tomorrow the keyring or the server may know the family again, or never.
Task<bool> LoginScreenViewController::AgreesToLeaveAccount() {
    return UserChoiceDialogExtension::RequestChoice(
               *Manager->UserDialogManager, Manager->LocalizeText("generic_error_unexpected_title"),
               Manager->LocalizeText("children_unreachable_message"), Manager->LocalizeText("shared_login_continue"),
               Manager->LocalizeText("cancel"))
        .First(Token());
}

// It may hold the token of the anonymous account, which the page takes over: never log it.
std::string LoginScreenViewController::AddressOf(Page page, bool isHandedOver) const {
    const BackendSettings& settings = Manager->BackendSettings();
    std::string address = fmt::format("{}&appName={}&appVersion={}",
                                      page == Page::Login ? settings.loginEndPoint : settings.signupEndPoint,
                                      Manager->Settings->tovariAppName, framework::AppInfoUtility::GetVersion());
    if (const std::string language = LocalizationUtility::GetApplicationLanguageCode(); language != "en") {
        address += "&lang=" + language;
    }
    constexpr std::string_view kPrompt = "&prompt=login";
    const bool wantsPrompt = page == Page::Login && loginScreenLaunchData->IgnoreBrowserLoginCookie;
    if (wantsPrompt && !Contains(address, kPrompt)) address += kPrompt;
    if (const SessionData& session = Session().Data; isHandedOver) {
        address += fmt::format("&stubUser=true&stubUserId={}&stubUserToken={}", session.userId().value_or(""),
                               session.token->access_token.Reveal());
    }
    return address;
}

// The device's back key, which the page inside the program doesn't see.
void LoginScreenViewController::Update() {
    if (!browserIsVisible || !Input::KeyDown(Key::Escape)) return;
    auto* const browser = dynamic_cast<AndroidBrowserWithGoogleSignIn*>(backend::BrowserUtils::PlatformBrowser().get());
    if (!browser) return;
    Log::Info("Escape Key was pressed with full screen browser visible");
    browser->EscapeKeyPressed();
}

// --- How it ends

// Or the next screen could begin no attempt.
void LoginScreenViewController::OnDestroy() {
    if (browserIsVisible) Manager->LoginAccessController->CancelAttempt();
}

void LoginScreenViewController::OnCancelLoginClick() {
    browserIsVisible = false;
    Manager->LoginAccessController->CancelAttempt();
    GoBack();
}

void LoginScreenViewController::GoBack() {
    // The others would open the page again.
    if (loginScreenLaunchData->Action == Actions::ChooseSignupLoginOrSkip) {
        ShowOptionsOrForceLogin();
    } else {
        Complete();
    }
}

void LoginScreenViewController::OnAuthenticationError(const std::string& message) {
    Log::Exception(engine::Error("OnAuthenticationError:" + message));
    Manager->LoginAccessController->CancelAttempt();
    browserIsVisible = false;
    Analytics()->LogEvent("Authenticate Error", {{"authentication_action", authenticationAction}});
    // The message is for whoever is asked for help, and in English.
    Screen()->ShowError(Manager->LocalizeText("generic_error_unexpected_message") + "\n" + message);
}

Task<> LoginScreenViewController::LoginWithBrowserToken(AuthorizationToken token) {
    Log::Info("LoginScreenViewController LoginWithBrowserToken");
    browserIsVisible = false;
    Screen()->OnSuccessfulAuthentication();
    try {
        co_await Manager->LoginService->LoginWithBrowserToken(token, {});
    } catch (const engine::Error& error) {
        Log::Exception(error, "a login through the browser");
        // It may have worked at the second attempt.
        if (!IsLoggedInWith(token)) {
            ShowOptionsOrForceLogin();
            co_return;
        }
    }
    OnLoginSuccess();
}

bool LoginScreenViewController::IsLoggedInWith(const AuthorizationToken& token) const {
    const ILoginAccessController& login = *Manager->LoginAccessController;
    return login.LoggedIn() && !login.CurrentUserIsStubUser() &&
           login.CurrentUserID() == JWTTokenDecoder::ExtractUserIDFromToken(token.access_token);
}

}  // namespace hub
