/*
 * Builds the badge of the login with its light, and a plain menu button. The light shows a stored
 * state through three icons in one spot, and the badge swaps the name for an explanation in much
 * the same way. Taps leave through events, so these views decide nothing about what follows.
 */
#include "accounts/status/LoginAccessUserView.h"

#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

// clang-format off
Node LoginAccessStatusView::Tree() {
    return Stack("Status", {
        Icon("Ok", "Icons/StatusOk").Into(m_Ok),
        Icon("Error", "Icons/StatusError").Into(m_Error),
        Icon("Progress", "Icons/StatusProgress").Do(Turn).Into(m_Progress),
    }).Size(28, 28);
}

Node LoginAccessUserView::Tree() {
    return Row("UserBadge", {.padding = {0, 14, 5}, .gap = 8}, {
        Embed<LoginAccessStatusView>("Status").Into(m_Status),
        Stack("Words", {
            Text("UserName", kSmall).Align(kLeft).Ellipsis().Into(m_UserName),
            Text("Explanation", kNote, "Corvane.Login.NotLoggedIn").Tint(kQuiet).Align(kLeft).Hidden()
                .Into(m_Explanation),
        }).Width(kAll),
        Sign("Menu", "Icons/Menu", 24),
    }).Plate({kPaperFace.normal, kPaperFace.border}).Size(248, 56).Clickable().With<Face>(kPaperFace)
      .Or(Upright().Padding({0, 10, 5}).Gap(4).Width(200)).Into(m_Button);
}
// clang-format on

void LoginAccessStatusView::SetState(ViewState state) {
    m_State = state;
    Refresh();
}

void LoginAccessStatusView::Refresh() {
    // Each icon is switched by its own comparison, so at most one is on, and None leaves all three
    // off.
    m_Ok->SetActive(m_State == ViewState::Ok);
    m_Error->SetActive(m_State == ViewState::Error);
    m_Progress->SetActive(m_State == ViewState::Progress);
}

void LoginAccessStatusView::Start() {
    View::Start();
    // The tree builds the icons without hiding them, so this first pass brings them in line with
    // the state, even if none was ever set.
    Refresh();
}

void LoginAccessUserView::SetExplanationEnabled(bool enabled) {
    // Both labels lie in the same stack, so they are switched as opposites and never overlap.
    m_Explanation->Object().SetActive(enabled);
    m_UserName->Object().SetActive(!enabled);
}

void LoginAccessUserView::Start() {
    View::Start();
    m_Button->onClick.Add(*this, [this] {
        onActioned();
        Punch(Object());
    });
}

Node LoginAccessButton::Tree() {
    return RoundButton("MenuButton", Tone::Secondary, "Icons/Menu")
        .With<SpokenName>("Corvane.Spoken.Menu")
        .Into(m_Button);
}

void LoginAccessButton::Start() {
    View::Start();
    m_Button->onClick.Add(*this, [this] { onClick(); });
}

}  // namespace accounts
