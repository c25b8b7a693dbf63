#pragma once

#include <exception>
#include <string>

#include "accounts/dialogs/IUserDialogManager.h"
#include "backend/login/ILoginAccessController.h"
#include "engine/os/SecretStore.h"
#include "framework/core/UserCancelled.h"
#include "framework/persistence/IDataStorage.h"

// Logging in and out in front of the user: a dialog shows that work is under way and stops it, and another one says
// what has gone wrong. All of this ends with the dialogs' scene; a logout that has begun is then still finished.
namespace accounts {

class LoginAccessSimpleDialogView;

using framework::UserCancelled;

class ILoginAccessForceLogoutController {
public:
    virtual ~ILoginAccessForceLogoutController() = default;
    // Sends nothing to the cloud first, and deletes no save: each waits on this device for the child's return.
    virtual engine::Task<backend::UserInfoPtr> ForceLogout() = 0;
};

enum class Retry { No, Yes };
enum class LoggedInMessage { Hidden, Shown };
enum class ErrorMessage { Hidden, Shown };

struct LogoutOptions {
    int allowedRetries = 1;
    bool allowForceQuit = false;
};

// None when the token was cancelled, or the dialog was closed from elsewhere.
enum class Answer { None, No, Yes };

// Yes is "try again", or "OK" where that is all.
engine::Task<Answer> DisplayLoginAccessErrorMessage(IUserDialogManager& userDialog, std::string title,
                                                    std::exception_ptr error, Retry allowTryAgain,
                                                    engine::CancellationToken cancellation);

// Fails as the login does, once the user has read about it. Nobody is then left logged in, if that can be helped.
engine::Task<backend::UserInfoPtr> LoginWithUserDialog(
    backend::ILoginAccessController& controller, IUserDialogManager& userDialog, engine::CancellationToken cancellation,
    LoggedInMessage loggedInConfirmationMessage = LoggedInMessage::Hidden);

engine::Task<backend::UserInfoPtr> LogoutWithUserCancellation(backend::ILoginAccessController& controller,
                                                              IUserDialogManager& userDialog,
                                                              engine::CancellationToken cancellation,
                                                              ErrorMessage showErrorMessage = ErrorMessage::Hidden);

// Asks in the view, logs out, and after a failure offers to try again and perhaps to log out anyway. Whatever the
// user chooses is no failure. Answers a user only for a logout that came through at a retry.
engine::Task<backend::UserInfoPtr> LogoutWithUserDialog(backend::ILoginAccessController& controller,
                                                        LoginAccessSimpleDialogView& view,
                                                        IUserDialogManager& userDialog, LogoutOptions options,
                                                        engine::CancellationToken cancellation);

// For any other controller than the app's or the session's own it fails.
engine::Task<backend::UserInfoPtr> ForceLogout(backend::ILoginAccessController& controller);

enum class SessionWithoutAccount { Kept, Deleted };

// A stored session that can't be read is logged and deleted, and nobody is logged in then.
void LoadSessionSafely(backend::ILoginAccessController& controller, framework::IDataStorage& storage,
                       engine::ISecretStore& secrets, SessionWithoutAccount withoutAccount);

// Whether a failed refresh says nothing of the session: the server was not reached, or has trouble of its own.
// The session then still counts, and nobody is logged out for it.
bool IsServerTrouble(const std::exception_ptr& error);

}  // namespace accounts
