#pragma once

#include <string>

#include "engine/canvas/Node.h"
#include "engine/tasks/Task.h"
#include "hub/core/LoginScreenLaunchData.h"
#include "hub/screens/widgets/PageViewController.h"

namespace hub {

// The page of the settings about the parent: the account, the language, and what the maker has to say.
class AccountView : public PageView {
public:
    engine::ui::Node Tree();

    std::string Title() const override { return "account"; }

    // However these two end, the parent comes back to the settings.
    void GoToLogin();
    void GoToSignup();
    // And then the hub starts anew. When it fails, the parent decides.
    void ClickLogOut() { LogOut(); }

protected:
    void Start() override;
    // The line with the version, in the present language.
    virtual void UpdateString(const std::string& string);

private:
    engine::ui::Node GuestPart();
    engine::ui::Node MemberPart();
    static void GoTo(LoginScreenLaunchData::Actions destination, bool skipSharedLogin);
    engine::Task<> LogOut();

    engine::Ref<engine::Label> versionText;
    bool m_IsLoggingOut = false;
};

}  // namespace hub
