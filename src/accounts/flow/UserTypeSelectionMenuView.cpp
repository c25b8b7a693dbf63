#include "accounts/flow/UserTypeSelectionMenuView.h"

#include "accounts/flow/LegalLinks.h"
#include "accounts/flow/TitleLocalizer.h"
#include "framework/kit/Kit.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

namespace {

// All of it is the button.
Node UserCard(const std::string& who, Tone tone) {
    // clang-format off
    return Column(who, {.padding = {20, 20, 26}, .gap = 12}, {
        Icon("Picture", "School/" + who).Height(kAll),
        WordFace("Caption", tone, "Corvane.UserType." + who).MinWidth(0).Padding({0, 8, 5}).Height(60)
            .Or(Upright().Padding({0, 8, 5}).Height(52)),
    }).Plate(kPanel).Clickable().Or(Upright().Padding({12, 12, 18}).Gap(8));
    // clang-format on
}

}  // namespace

// clang-format off
Node UserTypeSelectionMenuView::Tree() {
    return ScreenLayer("UserTypeSelection", {
        Safe({
            Stack("Title").With<TitleLocalizer>()
                .At(kTop, {0, -36}).Size(510, 170).Or(Upright().Offset({0, -76}).Size(300, 100)),
            Stack("Choice", {
                UserCard("Student", Tone::Primary).With<FirstFocus>().At(kCenter).Size(300, 372)
                    .Or(Upright().At(kTop).Size(220, 236)).Into(m_StudentButton),
                UserCard("Teacher", Tone::Secondary).At(kLeft).Size(208, 280)
                    .Or(Upright().At(kBottomLeft).Size(169, 172)).Into(m_TeacherButton),
                UserCard("Parent", Tone::Secondary).At(kRight).Size(208, 280)
                    .Or(Upright().At(kBottomRight).Size(169, 172)).Into(m_ParentButton),
            }).At(kCenter, {0, -30}).Size(748, 372).Or(Upright().Offset({0, -58}).Size(351, 420))
                .Then(UITextCoordinatedScaler::For(
                    {"Student/Caption/Label", "Teacher/Caption/Label", "Parent/Caption/Label"})),
            Embed<TermsAndPrivacyController>("Legal"),
        }),
        Stack("Overlay").Fill().Clickable().Surface().With<View>(Starts::Hidden).Into(m_Overlay),
        Stack("Spinner", {Wheel("Wheel").Size(72, 72)}).Plate({"Kit/Seal"}).At(kCenter).Size(112, 112)
            .With<View>(Starts::Hidden).Into(m_Spinner),
    });
}
// clang-format on

void UserTypeSelectionMenuView::ToggleLoading(bool loading) {
    m_Overlay->SetVisible(loading);
    m_Spinner->SetVisible(loading);
}

void UserTypeSelectionMenuView::Start() {
    View::Start();
    m_StudentButton->onClick.Add(*this, [this] { OnUserTypeSelection(UserType::Student); });
    m_TeacherButton->onClick.Add(*this, [this] { OnUserTypeSelection(UserType::Teacher); });
    m_ParentButton->onClick.Add(*this, [this] { OnUserTypeSelection(UserType::Parent); });
}

}  // namespace accounts
