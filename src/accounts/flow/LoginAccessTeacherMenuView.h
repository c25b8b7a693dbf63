#pragma once

#include "framework/views/View.h"

namespace accounts {

// The login screen of a school where only teachers log in. One place of its card holds a wheel or the button of the
// moment: to log in, or to give up a login that takes its time. Left alone it waits.
class LoginAccessTeacherMenuView final : public framework::View {
public:
    LoginAccessTeacherMenuView() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;

    // Offers the login.
    void StartLogin() { Show(m_LoginButton); }
    // Offers nothing, while a dialog says what has gone wrong.
    void HandleError() { Show({}); }

    engine::Event<> onLoginClicked;
    engine::Event<> onCancelClicked;

protected:
    void Start() override;

private:
    void Login();
    void Show(engine::Ref<engine::Button> button, bool waits = false);

    engine::Ref<engine::Button> m_LoginButton;
    engine::Ref<engine::Button> m_CancelButton;
    engine::Ref<framework::View> m_Spinner;
    // Until a login has taken long enough for a way out.
    engine::CancellationSource m_Wait;
};

}  // namespace accounts
