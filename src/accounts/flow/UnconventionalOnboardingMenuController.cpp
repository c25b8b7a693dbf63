#include "accounts/flow/UnconventionalOnboardingMenuController.h"

#include <utility>

#include "accounts/dialogs/UserChoiceDialog.h"
#include "accounts/login/LoginTexts.h"
#include "engine/app/Application.h"
#include "engine/container/Container.h"
#include "engine/core/Log.h"
#include "engine/tasks/Waits.h"
#include "framework/localization/LegacyLocalizationManager.h"

namespace accounts {

using namespace engine;

void UnconventionalOnboardingMenuController::Inject(Container& container) {
    ScreenController::Inject(container);
    container.Fill(m_UserDialog, m_GroupService);
}

Task<> UnconventionalOnboardingMenuController::UserGroupCountVerification() {
    m_Verification = CancellationSource(Token());
    const CancellationToken token = m_Verification.Token();
    try {
        while ((co_await m_GroupService->GetGroupsInfo(token)).empty()) {
            if (!m_LoopRequest) co_return;
            co_await Delay(delayBetweenLoopIterations, token);
        }
        Complete();
    } catch (const Error& error) {
        Log::Exception(error, "looking for a first class");
    }
    StopWaiting();
}

void UnconventionalOnboardingMenuController::CancelVerification() {
    StopWaiting();
    UserGroupCountVerification();
}

void UnconventionalOnboardingMenuController::Start() {
    Screen()->OnGoToCorvaneAccount.Add(*this, [this] { OnGoToCorvaneAccount(); });
}

void UnconventionalOnboardingMenuController::OnGoToCorvaneAccount() {
    if (std::exchange(m_LoopRequest, true)) return;
    Application::OpenUrl(m_BackendSettings.host + "/classes");
    UserGroupCountVerification();
    m_UserDialogDisposable = RequestChoice(*m_UserDialog, {.message = framework::LegacyLocalizationManager::Get(
                                                               "Corvane.UnconventionalOnboardingMenu.WaitMessage"),
                                                           .ok = LoginTexts::Cancel()})
                                 .Subscribe([this](bool) { CancelVerification(); }, [](const std::exception_ptr&) {});
}

// The dialog would otherwise go on saying that something is awaited.
void UnconventionalOnboardingMenuController::StopWaiting() {
    m_LoopRequest = false;
    m_UserDialogDisposable.Cancel();
    Screen()->Refresh();
}

}  // namespace accounts
