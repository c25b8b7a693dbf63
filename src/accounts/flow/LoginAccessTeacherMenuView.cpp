#include "accounts/flow/LoginAccessTeacherMenuView.h"

#include "accounts/flow/LegalLinks.h"
#include "accounts/flow/TitleLocalizer.h"
#include "engine/tasks/Debounced.h"
#include "framework/kit/Kit.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

// clang-format off
Node LoginAccessTeacherMenuView::Tree() {
    return ScreenLayer("TeacherLogin", {
        Safe({
            Stack("Title").With<TitleLocalizer>()
                .At(kTop, {0, -48}).Size(450, 150).Or(Upright().Offset({0, -76}).Size(300, 100)),
            Column("Card", {.padding = {24, 28, 34}, .gap = 16}, {
                Icon("Picture", "School/Teacher").Height(kAll),
                Stack("Slot", {
                    PrimaryButton("Login", "Corvane.Login.LogIn", "Icons/Login").Height(72).Into(m_LoginButton),
                    PaperButton("Cancel", "Corvane.Cancel", "Icons/Close").Height(72).Into(m_CancelButton),
                    Stack("Spinner", {Wheel("Wheel").At(kCenter)}).With<View>(Starts::Hidden).Into(m_Spinner),
                }).Height(72),
            }).Plate(kPanel).At(kCenter, {0, -40}).Size(360, 388).Or(Upright().Width(340)),
            Embed<TermsAndPrivacyController>("Legal"),
        }),
    });
}
// clang-format on

void LoginAccessTeacherMenuView::Start() {
    View::Start();
    m_LoginButton->onClick.Add(*this, [this] { Login(); });
    m_CancelButton->onClick.Add(*this, [this] {
        StartLogin();
        onCancelClicked();
    });
    Show({}, true);
}

void LoginAccessTeacherMenuView::Login() {
    constexpr float kPatience = 2;
    Show({}, true);
    After(
        *this, kPatience, [this] { Show(m_CancelButton); }, m_Wait.Token());
    onLoginClicked();
}

void LoginAccessTeacherMenuView::Show(Ref<Button> button, bool waits) {
    m_Wait = CancellationSource();
    m_Spinner->SetVisible(waits);
    m_LoginButton->Object().SetActive(button == m_LoginButton);
    m_CancelButton->Object().SetActive(button == m_CancelButton);
}

}  // namespace accounts
