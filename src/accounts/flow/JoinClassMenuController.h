#pragma once

#include "accounts/base/ScreenController.h"
#include "accounts/base/UserType.h"
#include "accounts/flow/JoinClassMenuView.h"
#include "backend/users/IGroupService.h"
#include "profiles/model/IProfileManager.h"

namespace accounts {

class IUserDialogManager;

// Brings the current profile into the class whose code is typed. What goes wrong is said in a dialog, and then the
// screen waits for another code.
class JoinClassMenuController final : public ScreenController<JoinClassMenuView> {
public:
    // No class has this code, which is the message.
    ENGINE_ERROR_KIND(InvalidClassCodeException, engine::Error);

    static std::string ClassCodeMessage();
    static std::string InvalidCodeMessage(const std::string& classCode);

    void Inject(engine::Container& container) override;
    engine::Task<> OnJoin(std::string classCode);
    engine::Task<> ClassCodeValidation(std::string classCode);

private:
    void Start() override;

    engine::Task<backend::GroupInfo> Join(profiles::ProfilePtr profile, std::string classCode);
    engine::Task<> DisplayError(std::exception_ptr error, std::string classCode);

    backend::IGroupService* m_GroupService = nullptr;
    profiles::IProfileManager* m_ProfileManager = nullptr;
    IUserDialogManager* m_UserDialog = nullptr;
    IUserTypeManager* m_UserTypeManager = nullptr;
};

}  // namespace accounts
