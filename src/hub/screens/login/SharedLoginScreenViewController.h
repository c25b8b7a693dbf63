#pragma once

#include <string>
#include <vector>

#include "hub/core/ScreenController.h"
#include "hub/screens/login/SharedLoginScreenView.h"
#include "hub/tokens/SharedLogin.h"

namespace hub {

struct SharedLoginScreenLaunchData : ScreenLaunchData {
    explicit SharedLoginScreenLaunchData(bool clearCache) : ClearCache(clearCache) {}

    // Whether to read the list of accounts anew.
    const bool ClearCache;
};

struct SharedLoginScreenCompletion : ScreenCompletionDefault {
    explicit SharedLoginScreenCompletion(bool completedBySelectingUser)
        : CompletedBySelectingUser(completedBySelectingUser) {}

    // Whether one of the accounts is logged in now.
    const bool CompletedBySelectingUser;
};

// Offers the accounts that other apps on this device have left, one after the other, until one logs in or all were
// refused. Without any it completes at once.
class SharedLoginScreenViewController final : public ScreenControllerOf<SharedLoginScreenView> {
public:
    using ScreenController::Launch;

    // Offers the next account, or completes after the last.
    void SkipCurrentUserAndTryNext();
    void OnLoginFailed() { SkipCurrentUserAndTryNext(); }

private:
    void Launch(const ScreenLaunchDataPtr& screenLaunchData) override;

    void ShowNextUserIfAvailable();
    void OnDontUseAccountClick();
    engine::Task<> Continue();
    void CompleteWith(bool completedBySelectingUser);

    std::vector<SharedLoginUser> sharedUsers;
    // Whom it shows; else the next one to look at.
    std::size_t userIndex = 0;
    // Never to be offered again.
    std::vector<std::string> usedUpUserIDs;
    engine::Subscriptions m_Clicks;
};

}  // namespace hub
