/*
 * Decides which account links the view offers and carries out what they ask for. Initialize
 * fetches the address and then lets the view show its links. A logout goes through a dialog, waits
 * for the internet, creates a stub user and opens the login menu, while a deletion opens a web
 * page and quits. These paths use the manager pointer that Initialize sets, so it has to run
 * before them; CheckAccount fetches the manager itself.
 */
#include "hub/screens/gameprofiles/TovariAccountManagementViewController.h"

#include "engine/app/Application.h"
#include "engine/core/Log.h"
#include "engine/core/ScopeExit.h"
#include "engine/scene/Scenes.h"
#include "engine/web/WebRequest.h"
#include "framework/views/SpinnerView.h"
#include "hub/core/Session.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilyProductSettings.h"
#include "hub/dialogs/UserChoiceDialogExtension.h"
#include "hub/login/LoginAccessControllerExtensions.h"
#include "hub/login/LoginService.h"
#include "hub/service/ITovariFamilyService.h"

namespace hub {

using namespace engine;

std::string TovariAccountManagementViewController::Localize(const std::string& key) {
    return TovariFamilyManager::Instance()->LocalizeText(key);
}

void TovariAccountManagementViewController::OnCreate() {
    if (!view) view = Object().GetComponent<TovariAccountManagementView>();
}

void TovariAccountManagementViewController::Start() {
    if (!userDialog) userDialog = Scenes::FindComponent<UserDialogManager>();
    view->OnLogoutClick.Add(*this, [this] { LogOut(); });
    view->OnDeleteAccountClick.Add(*this, [this] { DeleteAccount(); });
}

void TovariAccountManagementViewController::Initialize(int numberOfRegisteredProfiles) {
    tovariFamilyManager = TovariFamilyManager::Instance();
    // An earlier request could otherwise answer late and set up the buttons for an outdated number
    // of profiles.
    m_EmailRequest.Cancel();
    const bool isOffline = tovariFamilyManager->BackendSettings().backendEnvironment == BackendEnvironment::stub;
    // Here the service isn't asked at all, and the call hides whatever links an earlier one has
    // shown.
    if (isOffline || tovariFamilyManager->Session->Data.IsStubUser() || numberOfRegisteredProfiles == 0) {
        return view->InitializeButtons("", numberOfRegisteredProfiles, false, false);
    }
    m_EmailRequest = tovariFamilyManager->Service->GetEmail().Subscribe(WhileAlive([this, numberOfRegisteredProfiles](
                                                                                       const std::string& address) {
        // Kept for LogOut, which passes it to the dialog. Until this answer comes, the view stays
        // as it was.
        email = address;
        const TovariFamilyProductSettings& settings = *tovariFamilyManager->Settings;
        view->InitializeButtons(email, numberOfRegisteredProfiles, settings.logoutEnabled && !isQuickProfileSelectMenu,
                                settings.deleteAccountEnabled && !isQuickProfileSelectMenu);
    }));
}

// Only a refusal says that the account has gone. By force, since nothing can be saved there any more.
Task<> TovariAccountManagementViewController::CheckAccount() {
    TovariFamilyManager& hub = *TovariFamilyManager::Instance();
    // The exception is carried out of the handler because C++ allows no co_await inside a catch
    // block, and the logout below needs one.
    std::exception_ptr failure;
    try {
        co_await hub.Service->GetEmail().First(Token());
        co_return;
    } catch (const Error&) {
        failure = std::current_exception();
    }
    // An error without a WebError in it, or with a status other than Unauthorized, is only logged,
    // so a server in trouble logs nobody out.
    const auto* const answer = FindError<WebError>(failure);
    if (!answer || answer->Status() != HttpStatusCode::Unauthorized) {
        co_return Log::Exception(failure, "TovariAccountManagementViewController unexpected error");
    }
    Log::Info("TovariAccountManagementViewController account was deleted");
    co_await LogoutWithSpinner(hub, {}, /*forceLogout=*/true);
}

Task<> TovariAccountManagementViewController::LogOut() {
    // A cancellation ends the task before AfterLogout, which would otherwise set up a stub user
    // although the logout didn't go through.
    try {
        co_await LogoutWithUserDialog(*tovariFamilyManager, email, {.allowedRetries = 1, .allowForceQuit = true},
                                      Token());
    } catch (const OperationCancelled& declined) {
        Log::Info(declined.what());
        co_return;
    }
    co_await AfterLogout();
}

Task<> TovariAccountManagementViewController::AfterLogout() {
    Log::Info("AfterLogout");
    // On false, WaitForInternet has already asked the program to quit, so nothing is left to do.
    if (!co_await WaitForInternet()) co_return;
    // The callbacks below capture this copy instead of the component, since they may be called
    // when the login menu has already replaced it.
    TovariFamilyManager* const hub = tovariFamilyManager;
    try {
        {
            // The inner block limits the life of the spinner's subscription to the request, so
            // that it is released before the login menu opens.
            const Subscription busy = hub->Spinner->ShowFor(this);
            co_await hub->LoginService->CreateStubUser(Token(), false);
        }
        // The menu replaces this screen, and this task with it.
        co_await hub->GoToTovariFamilyLoginMenu(
            LoginScreenLaunchData::Actions::ChooseSignupLoginOrSkip, false, false, [hub] { hub->GoToGame(true); },
            [hub] {
                Log::Error("Login cancelled or failed");
                hub->GoToTovariFamilyIntro();
            });
    } catch (const std::exception&) {
        Log::Exception(std::current_exception(), "the account after a logout");
        hub->GoToTovariFamilyIntro();
    }
}

// Without an account there is nothing to go on with: whoever gives up, or leaves the question, leaves the program.
Task<bool> TovariAccountManagementViewController::WaitForInternet() {
    bool goesOn = false;
    // The guard runs on every way out from here on, also when an exception passes or the coroutine
    // is destroyed while the question is open. Only the last line sets goesOn, so the other ways
    // out quit the program.
    const ScopeExit leave([&goesOn] {
        if (!goesOn) Application::Quit();
    });
    while (!tovariFamilyManager->IsInternetReachable()) {
        Log::Error("Unable to continue with stub user creation without internet.");
        const Stream<bool> question = UserChoiceDialogExtension::RequestChoice(
            *userDialog, Localize("not_connected_to_internet"), Localize("verify_internet_connection"),
            Localize("retry"), Localize("quit_app"));
        const bool triesAgain = co_await question.First();
        if (!triesAgain) co_return false;
    }
    // The assignment takes effect before the locals are destroyed, so the guard already sees true.
    co_return goesOn = true;
}

void TovariAccountManagementViewController::DeleteAccount() {
    Application::OpenUrl(tovariFamilyManager->BackendSettings().deleteAccountEndpoint);
    Application::Quit();
}

}  // namespace hub
