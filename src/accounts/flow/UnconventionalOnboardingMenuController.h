#pragma once

#include "accounts/base/ScreenController.h"
#include "accounts/flow/UnconventionalOnboardingMenuView.h"
#include "backend/login/BackendSettings.h"
#include "backend/users/IGroupService.h"

namespace accounts {

class IUserDialogManager;

// Opens the website, and asks the server again and again until there is a class there. The user may stop waiting; a
// failure does that too.
class UnconventionalOnboardingMenuController final : public ScreenController<UnconventionalOnboardingMenuView> {
public:
    void Inject(engine::Container& container) override;

    // Asks once, and goes on asking while the user waits. An earlier one ends.
    engine::Task<> UserGroupCountVerification();
    // Asks one last time.
    void CancelVerification();

    // In seconds.
    float delayBetweenLoopIterations = 4;

private:
    void Start() override;

    void OnGoToCorvaneAccount();
    void StopWaiting();

    backend::BackendSettings m_BackendSettings = backend::BackendSettings::Load();
    IUserDialogManager* m_UserDialog = nullptr;
    backend::IGroupService* m_GroupService = nullptr;
    engine::Subscription m_UserDialogDisposable;
    engine::CancellationSource m_Verification;
    bool m_LoopRequest = false;
};

}  // namespace accounts
