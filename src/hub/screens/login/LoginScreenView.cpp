#include "hub/screens/login/LoginScreenView.h"

#include "engine/tasks/Waits.h"
#include "framework/kit/Kit.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

// clang-format off
Node LoginScreenErrorMessageView::Tree() {
    return Column("Message", {.padding = {40, 24, 48}}, {Text("Text", kProse).Into(text)}).Plate(kPanel);
}

Node LoginScreenMessageView::Tree() {
    return Text("Message", kBody).Into(text);
}

Node LoginScreenView::Tree() {
    return ScreenLayer("LoginScreen", {
        Column("Panels", {.gap = 16}, {
            Column("Waiting", {.padding = {32, 32, 40}, .gap = 16}, {
                Wheel("Ring").Size(72, 72).Into(spinner),
                Text("Hint", kBody, "login_browser_message"),
            }).Plate(kPanel).Hidden().Into(waiting),
            Embed<LoginScreenErrorMessageView>("Message").Into(message),
            PrimaryButton("Retry", "retry").Width(kAll).Height(72).Or(Upright().Height(56)).Hidden()
                .OnClick([this] { Clear(); OnRetryLoginClick(); }).Into(retryButton),
            PaperButton("Cancel", "cancel").Width(kAll).Hidden()
                .OnClick([this] { Clear(); OnCancelLoginClick(); }).Into(cancelButton),
        }).At(kCenter, {244, 0}).Size(448, kAll).Or(Upright().Offset({0, -166}).Size(343, 320)),
    });
}
// clang-format on

void LoginScreenErrorMessageView::Display(const std::string& message) {
    text->SetText(message);
    SetVisible(!message.empty());
}

void LoginScreenMessageView::SetText(const std::string& message) {
    text->SetText(message);
}

void LoginScreenView::AttemptAuthentication() {
    Clear();
    waiting->SetActive(true);
    spinner->SetActive(true);
    if (!UseFullscreenBrowser) ShowCancelButton(m_Waiting.Token());
}

Task<> LoginScreenView::ShowCancelButton(CancellationToken token) {
    constexpr float kDelaySeconds = 4;
    co_await Delay(kDelaySeconds, token);
    cancelButton->SetActive(true);
    spinner->SetActive(false);
}

void LoginScreenView::ShowError(const std::string& error) {
    Clear();
    message->Display(error);
    retryButton->SetActive(true);
    cancelButton->SetActive(true);
}

void LoginScreenView::Clear() {
    m_Waiting = CancellationSource();
    for (const auto& piece : {waiting, retryButton, cancelButton}) piece->SetActive(false);
    message->Display("");
}

}  // namespace hub
