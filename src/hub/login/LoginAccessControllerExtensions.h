#pragma once

#include <string>

#include "engine/tasks/Task.h"
#include "framework/views/SpinnerView.h"
#include "hub/login/ILoginAccessController.h"
#include "hub/screens/dialogs/IUserDialogManager.h"

// Logging out as the parent sees it.
namespace hub::LoginAccessControllerExtensions {

// Says "busy" meanwhile. Answers who was logged in.
engine::Task<std::string> LogoutWithSpinner(ILoginAccessController* controller,
                                            engine::Ref<framework::SpinnerView> spinner,
                                            engine::CancellationToken cancellation, bool forceLogout);
// Asks first, then offers that many retries, and at last to log out although the children's progress may be lost.
// It ends as cancelled when the parent says no. Without `allowForceQuit` it may end with the parent still logged in.
engine::Task<> LogoutWithUserDialog(ILoginAccessController* controller, IUserDialogManager* dialogManager,
                                    std::string email, int allowedRetries, bool allowForceQuit,
                                    engine::CancellationToken cancellation);

}  // namespace hub::LoginAccessControllerExtensions
