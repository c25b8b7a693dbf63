#pragma once

#include <string>

#include "accounts/status/LoginAccessStatusView.h"

namespace accounts {

// The badge in the corner: who is logged in, and how that stands. A tap opens the status menu.
class LoginAccessUserView final : public framework::View {
public:
    engine::ui::Node Tree() override;

    LoginAccessStatusView& Status() const { return *m_Status; }
    std::string Explanation() const { return m_Explanation->Text(); }
    bool ExplanationEnabled() const { return m_Explanation->Object().IsActiveSelf(); }
    std::string UserName() const { return m_UserName->Text(); }

    void SetExplanation(std::string explanation) { m_Explanation->SetText(std::move(explanation)); }
    // It stands in the place of the name.
    void SetExplanationEnabled(bool enabled);
    void SetUserName(std::string userName) { m_UserName->SetText(std::move(userName)); }

    engine::Event<> onActioned;

protected:
    void Start() override;

private:
    engine::Ref<engine::Button> m_Button;
    engine::Ref<engine::Label> m_Explanation;
    engine::Ref<engine::Label> m_UserName;
    engine::Ref<LoginAccessStatusView> m_Status;
};

// Opens the status menu where there is no badge.
class LoginAccessButton final : public framework::View {
public:
    engine::ui::Node Tree() override;

    engine::Event<> onClick;

protected:
    void Start() override;

private:
    engine::Ref<engine::Button> m_Button;
};

}  // namespace accounts
