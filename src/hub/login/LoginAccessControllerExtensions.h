#pragma once

#include <string>

#include "engine/tasks/Task.h"
#include "hub/core/TovariFamilyManager.h"

// Logging out as the parent sees it. Every way out of these ends with the spinner hidden.
namespace hub {

// Says that it is busy. Answers who was logged in.
engine::Task<std::string> LogoutWithSpinner(TovariFamilyManager& manager, engine::CancellationToken cancellation,
                                            bool forceLogout);

struct LogoutOptions {
    int allowedRetries = 1;
    bool allowForceQuit = true;
};

// Asks first, then offers to try again, and at last to log out although the newest progress isn't saved online. It ends
// as cancelled when the parent says no. Without `allowForceQuit` the parent may still be logged in at its end.
engine::Task<> LogoutWithUserDialog(TovariFamilyManager& manager, std::string email, LogoutOptions options,
                                    engine::CancellationToken cancellation);

}  // namespace hub
