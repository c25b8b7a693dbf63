#include "accounts/flow/UserTypeSelectionMenuController.h"

#include "accounts/status/OutdatedAppDialogController.h"
#include "backend/releases/AppVersionManager.h"
#include "engine/container/Container.h"
#include "engine/core/Log.h"
#include "framework/analytics/IAnalytics.h"

namespace accounts {

using namespace engine;

void UserTypeSelectionMenuController::Inject(Container& container) {
    ScreenController::Inject(container);
    container.Fill(m_UserTypeManager, m_AppVersionManager);
}

Task<UserType> UserTypeSelectionMenuController::Flow(CancellationToken token) {
    // The question about the version may take its time, so the screen shows that it is busy with it.
    m_Choice.Cancel();
    Screen()->ToggleLoading(true);
    const Task<> played = Play(token);
    co_await WithCancellation(m_AppVersionManager->RefreshMinimalVersionAsync(), token);
    Refresh();
    if (m_AppVersionManager->IsOutdated()) {
        RefuseEverybody();
    } else {
        m_Choice = Screen()->OnUserTypeSelection.Subscribe([this](UserType chosen) { OnUserTypeSelection(chosen); });
    }
    co_await played;
    co_return m_UserTypeManager->UserType();
}

void UserTypeSelectionMenuController::OnUserTypeSelection(UserType userType) {
    Screen()->ToggleLoading(true);
    m_UserTypeManager->SetUserType(userType);
    SetComplete();
}

void UserTypeSelectionMenuController::RefuseEverybody() {
    const std::string current = m_AppVersionManager->CurrentVersion().Get().ToString();
    const std::string minimal = m_AppVersionManager->MinimalVersion().Get().ToString();
    Log::Info("App is outdated. Current version: " + current + ". Minimal version required: " + minimal);
    Analytics().LogEvent("Use Outdated App", {{"current_app_version", current}, {"minimal_app_version", minimal}});
    m_Choice =
        Screen()->OnUserTypeSelection.Subscribe([this](UserType) { outdatedAppDialogController->DisplayDialog(); });
}

}  // namespace accounts
