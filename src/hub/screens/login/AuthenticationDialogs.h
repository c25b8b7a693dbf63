#pragma once

#include <optional>

#include "engine/canvas/Button.h"
#include "hub/dialogs/UserDialogProvider.h"

// How a parent goes on without having logged in: with an account, a new one, or none.
namespace hub {

enum class AuthenticationChoicesDialogResult { Login, Signup, Skip };
enum class AuthenticationBenefitsDialogResult { Login, SignUp, Skip };

// Three buttons, and no other way out: neither Escape nor a tap beside it answers.
template <class Result>
class AuthenticationDialog : public UserDialog<Result> {
protected:
    engine::Ref<engine::Button> loginButton;
    engine::Ref<engine::Button> signUpButton;
    engine::Ref<engine::Button> skipButton;
    engine::Ref<engine::Button> overlayButton;

private:
    void OnRequestSubscribed(engine::Observer<Result> observer, const UserDialogParameters&) override {
        overlayButton->SetInteractable(false);
        const auto wire = [&](engine::Button& button, Result answer) {
            m_Clicks.Add(button.onClick.Subscribe(this->WhileAlive([observer, answer] {
                observer.Next(answer);
                observer.Complete();
            })));
        };
        wire(*loginButton, Result::Login);
        wire(*signUpButton, static_cast<Result>(1));
        wire(*skipButton, Result::Skip);
    }
    void OnRequestDisposed() override { m_Clicks.Clear(); }
    void OnRequestEscaped() override {}

    engine::Subscriptions m_Clicks;
};

class AuthenticationChoicesDialog final : public AuthenticationDialog<AuthenticationChoicesDialogResult> {
public:
    engine::ui::Node Tree() override;
};

// A second chance for whoever wants to skip: it says what an account is good for.
class AuthenticationBenefitsDialog final : public AuthenticationDialog<AuthenticationBenefitsDialogResult> {
public:
    engine::ui::Node Tree() override;
};

class AuthenticationChoicesDialogProvider final : public UserDialogProvider<AuthenticationChoicesDialogResult> {
public:
    AuthenticationChoicesDialogProvider()
        : UserDialogProvider(engine::ui::Embed<AuthenticationChoicesDialog>("AuthenticationChoicesDialog")) {}
};

class AuthenticationBenefitsDialogProvider final : public UserDialogProvider<AuthenticationBenefitsDialogResult> {
public:
    AuthenticationBenefitsDialogProvider()
        : UserDialogProvider(engine::ui::Embed<AuthenticationBenefitsDialog>("AuthenticationBenefitsDialog")) {}
};

namespace AuthenticationChoicesDialogExtension {
inline engine::Stream<AuthenticationChoicesDialogResult> RequestAuthenticationChoices(IUserDialogManager& manager) {
    return manager.Request<AuthenticationChoicesDialogResult>({});
}
}  // namespace AuthenticationChoicesDialogExtension

namespace AuthenticationBenefitsDialogExtension {
inline engine::Stream<AuthenticationBenefitsDialogResult> RequestAuthenticationBenefits(IUserDialogManager& manager) {
    return manager.Request<AuthenticationBenefitsDialogResult>({});
}
}  // namespace AuthenticationBenefitsDialogExtension

}  // namespace hub
