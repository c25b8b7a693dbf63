#include "hub/screens/login/SharedLoginScreenViewController.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "framework/analytics/IAnalytics.h"
#include "hub/core/BackendSettings.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/login/LoginService.h"
#include "hub/tokens/ILoginAccessController.h"

namespace hub {

using namespace engine;

void SharedLoginScreenViewController::Launch(const ScreenLaunchDataPtr& screenLaunchData) {
    m_Clicks.Clear();
    m_Clicks.Add(Screen()->OnDontUseAccountClick.Subscribe(WhileAlive([this] { OnDontUseAccountClick(); })));
    m_Clicks.Add(Screen()->OnContinueClick.Subscribe(WhileAlive([this] { Continue(); })));

    ILoginAccessController& login = *Manager->LoginAccessController;
    const auto& launchData = dynamic_cast<const SharedLoginScreenLaunchData&>(*screenLaunchData);
    const SharedLoginUsersList list = login.GetUsersFromSharedKeystore(
        launchData.ClearCache, /*validUsersOnly=*/true, NameOf(Manager->BackendSettings().backendEnvironment));
    // The account that is in use here already.
    if (login.LoggedIn() && !login.CurrentUserIsStubUser()) {
        usedUpUserIDs.push_back(login.LastLoggedInUserId().value_or(""));
    }
    if (usedUpUserIDs.size() == list.users.size()) {
        Log::Info("SharedLoginScreenViewController found no shared users");
        return CompleteWith(false);
    }
    sharedUsers = list.users;
    Analytics()->LogEvent("Reach Shared Login");
    ShowNextUserIfAvailable();
}

void SharedLoginScreenViewController::ShowNextUserIfAvailable() {
    Log::Info(fmt::format("ShowNextUserIfAvailable userIndex:{}", userIndex));
    const auto isUsedUp = [this](const SharedLoginUser& user) {
        return std::ranges::count(usedUpUserIDs, user.uuid) > 0;
    };
    while (userIndex < sharedUsers.size() && isUsedUp(sharedUsers[userIndex])) ++userIndex;
    if (userIndex >= sharedUsers.size()) {
        Log::Info("ShowNextUserIfAvailable no more available users to display");
        Analytics()->LogEvent("Shared Authentication Complete Without Logging In");
        return CompleteWith(false);
    }
    const SharedLoginUser& selectedUser = sharedUsers[userIndex];
    Screen()->SetUser(selectedUser.username);
    usedUpUserIDs.push_back(selectedUser.uuid);
}

void SharedLoginScreenViewController::OnDontUseAccountClick() {
    Analytics()->LogEvent("Shared Authentication Skip Account");
    SkipCurrentUserAndTryNext();
}

void SharedLoginScreenViewController::SkipCurrentUserAndTryNext() {
    ++userIndex;
    ShowNextUserIfAvailable();
}

Task<> SharedLoginScreenViewController::Continue() {
    Analytics()->LogEvent("Shared Authentication Continue");
    Screen()->ShowSpinnerAndDisableButtons();
    const LoginService::Result result =
        co_await Manager->LoginService->LoginWithSharedLoginUserResult(sharedUsers[userIndex], {});
    const bool isLoggedIn = result.Match([](std::monostate) { return true; }, [](const auto&) { return false; });
    isLoggedIn ? CompleteWith(true) : OnLoginFailed();
}

void SharedLoginScreenViewController::CompleteWith(bool completedBySelectingUser) {
    Complete(std::make_shared<SharedLoginScreenCompletion>(completedBySelectingUser));
}

}  // namespace hub
