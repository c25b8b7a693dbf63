#include "hub/login/LoginAccessControllerExtensions.h"

#include "backend/http/BackendErrors.h"
#include "engine/core/Log.h"
#include "engine/core/ScopeExit.h"
#include "engine/core/Strings.h"
#include "engine/tasks/Waits.h"
#include "framework/core/UserCancelled.h"
#include "framework/views/SpinnerView.h"
#include "hub/core/LoginException.h"
#include "hub/dialogs/UserChoiceDialogExtension.h"
#include "hub/dialogs/UserDialogManager.h"
#include "hub/tokens/ILoginAccessController.h"

namespace hub {
namespace {

using namespace engine;
using framework::UserCancelled;

enum class Retry { No, Yes };

// A closed dialog is a no.
Task<bool> Ask(TovariFamilyManager& /*manager*/, Stream<bool> question, CancellationToken cancellation) {
    try {
        co_return co_await question.First(cancellation);
    } catch (const OperationCancelled&) {
        co_return false;
    }
}

Task<bool> Choose(TovariFamilyManager& manager, std::string titleKey, std::string message, std::string okKey,
                  CancellationToken cancellation) {
    return Ask(manager,
               UserChoiceDialogExtension::RequestChoice(*manager.UserDialogManager, manager.LocalizeText(titleKey),
                                                        message, manager.LocalizeText(okKey),
                                                        manager.LocalizeText("cancel"), false, false),
               cancellation);
}

Task<bool> DisplayLoginAccessErrorMessage(TovariFamilyManager& manager, std::exception_ptr failure, Retry allowTryAgain,
                                          CancellationToken cancellation) {
    Log::Info("DisplayLoginAccessErrorMessage");
    IUserDialogManager& dialogs = *manager.UserDialogManager;
    const std::string title = manager.LocalizeText("logout");
    const std::string ok = manager.LocalizeText(allowTryAgain == Retry::Yes ? "retry" : "ok");
    const bool isConnectionLost = backend::IsNetworkError(failure);
    const std::string message =
        manager.LocalizeText(isConnectionLost ? "not_connected_to_internet" : "generic_error_unexpected_message");
    if (!isConnectionLost) Log::Exception(failure, "logging out");
    if (isConnectionLost || allowTryAgain == Retry::No) {
        return Ask(manager, UserChoiceDialogExtension::RequestAlert(dialogs, title, message, ok), cancellation);
    }
    return Ask(manager,
               UserChoiceDialogExtension::RequestChoice(dialogs, title, message, ok, manager.LocalizeText("cancel")),
               cancellation);
}

// None when the parent is logged out.
Task<std::exception_ptr> TryLogout(TovariFamilyManager& manager, CancellationToken cancellation) {
    try {
        co_await LogoutWithSpinner(manager, cancellation, false);
        co_return nullptr;
    } catch (const Error& error) {
        Log::Info("captured expection: " + Log::TextOf(error));
        co_return std::current_exception();
    }
}

}  // namespace

Task<std::string> LogoutWithSpinner(TovariFamilyManager& manager, CancellationToken cancellation, bool forceLogout) {
    const Ref<framework::SpinnerView> spinner = manager.Spinner;
    const void* const source = manager.LoginAccessController.get();
    if (spinner) spinner->SetVisible(true, source);
    const ScopeExit done([spinner, source] {
        if (spinner) spinner->SetVisible(false, source);
    });
    co_return co_await manager.LoginAccessController->Logout(cancellation, forceLogout, /*destroyLocalSavedata=*/true);
}

Task<> LogoutWithUserDialog(TovariFamilyManager& manager, std::string email, LogoutOptions options,
                            CancellationToken cancellation) {
    if (!co_await Choose(manager, "logout", manager.LocalizeText("logout_dialog_message", {email}), "logout",
                         cancellation)) {
        throw UserCancelled("The user cancelled the logout process 1");
    }
    co_await LogoutOrAsk(manager, options, cancellation);
}

Task<> LogoutOrAsk(TovariFamilyManager& manager, LogoutOptions options, CancellationToken cancellation) {
    std::exception_ptr failure = co_await TryLogout(manager, cancellation);
    for (int retries = options.allowedRetries; failure && retries > 0; --retries) {
        if (!co_await DisplayLoginAccessErrorMessage(manager, failure, Retry::Yes, cancellation)) {
            throw UserCancelled("The user cancelled the logout process 2");
        }
        failure = co_await TryLogout(manager, cancellation);
    }
    if (!failure) co_return;
    if (options.allowedRetries <= 0 || !options.allowForceQuit) {
        co_await DisplayLoginAccessErrorMessage(manager, failure, Retry::No, cancellation);
    }
    if (!options.allowForceQuit) co_return;
    // Until the last dialog has gone.
    constexpr float kPauseSeconds = 0.2f;
    co_await Delay(kPauseSeconds, cancellation);
    if (!co_await Choose(manager, "force_logout_title", manager.LocalizeText("force_logout_warning"), "logout_anyways",
                         cancellation)) {
        throw UserCancelled("The user cancelled the logout process 3");
    }
    co_await manager.LoginAccessController->Logout({}, /*forceLogout=*/true, /*destroyLocalSavedata=*/true);
}

}  // namespace hub
