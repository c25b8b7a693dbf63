#include "hub/screens/login/SharedLoginScreenView.h"

#include "framework/kit/Kit.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

// clang-format off
Node SharedLoginScreenView::Tree() {
    return ScreenLayer("SharedLoginScreen", {
        Sheet("Panel", 472, Seal("Icons/Account", kOcean), {
            Text("LoggedIn", kBody, "shared_login_label"),
            Text("UserName", kTitle).Height(44).Ellipsis().Into(username),
            PrimaryButton("Continue", "shared_login_continue").Width(kAll).Height(72).Or(Upright().Height(56))
                .With<FirstFocus>().OnClick(OnContinueClick).Into(continueButton),
            PaperButton("DontUseAccount", "shared_login_other").Width(kAll).OnClick(OnDontUseAccountClick)
                .Into(dontUseAccountButton),
        }).At(kCenter, {244, 0}).Or(Upright().At(kBottom, {0, 4})).Hidden().Into(panel),
    });
}
// clang-format on

void SharedLoginScreenView::SetUser(const std::string& userName) {
    HideSpinnerAndEnableButtons();
    username->SetText(userName);
    panel->SetActive(true);
}

void SharedLoginScreenView::ToggleButtons(bool active) {
    continueButton->SetInteractable(active);
    dontUseAccountButton->SetInteractable(active);
}

}  // namespace hub
