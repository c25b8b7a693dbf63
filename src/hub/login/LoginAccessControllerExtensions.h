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

// At once. Whatever keeps it from working is told: the parent may try again, and at last log out although the server
// hasn't done its part, such as keeping the newest progress. It ends as cancelled when the parent says no. Without
// `allowForceQuit` the parent may still be logged in at its end.
engine::Task<> LogoutOrAsk(TovariFamilyManager& manager, LogoutOptions options, engine::CancellationToken cancellation);
// The same, once the parent has said that they mean it.
engine::Task<> LogoutWithUserDialog(TovariFamilyManager& manager, std::string email, LogoutOptions options,
                                    engine::CancellationToken cancellation);

}  // namespace hub
