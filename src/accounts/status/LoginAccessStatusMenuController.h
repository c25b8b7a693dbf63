#pragma once

#include "accounts/status/ClassCodeDialog.h"
#include "accounts/status/LoginAccessStatusMenuView.h"
#include "backend/login/ILoginAccessController.h"
#include "profiles/sessions/ProfileSessionManager.h"

namespace accounts {

// Does what the menu on its object cannot do itself: it leaves the child who plays, and fetches a class code.
// While nobody is logged in, the menu offers no logout. Nor does it offline, where that would lead nowhere.
class LoginAccessStatusMenuController final : public engine::Component {
public:
    void Inject(engine::Container& container) override;

    engine::Ref<ClassCodeDialogController> classCodeDialogController;

private:
    void Start() override;

    void OnChangeProfile();
    engine::Task<> OnDisplayClassCode(ProfileViewData::Group group);

    engine::Ref<LoginAccessStatusMenuView> m_LoginAccessStatusMenuView;
    profiles::IProfileSessionManager* m_ProfileSession = nullptr;
    backend::ILoginAccessController* m_LoginAccess = nullptr;
    bool m_HasAccounts = false;
};

}  // namespace accounts
