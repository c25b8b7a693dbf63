#pragma once

#include "accounts/base/UserType.h"
#include "accounts/status/LoginAccessStatusMenuView.h"

namespace accounts {

// Opens the status menu that fits: the small one, or in teacher mode that of the user.
// For a parent in teacher mode it has none.
class LoginAccessStatusMenuSelector final : public engine::Component {
public:
    void Inject(engine::Container& container) override;
    void DisplayStatusMenu();

    engine::Ref<LoginAccessStatusMenuView> bigStatusMenu;
    engine::Ref<LoginAccessStatusMenuView> mediumStatusMenu;
    engine::Ref<LoginAccessStatusMenuView> smallStatusMenu;

private:
    LoginAccessStatusMenuView* Fitting() const;

    const TeacherMode* m_TeacherMode = nullptr;
    const IUserTypeManager* m_UserTypeManager = nullptr;
};

}  // namespace accounts
