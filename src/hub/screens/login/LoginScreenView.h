#pragma once

#include <string>

#include "engine/canvas/Button.h"
#include "framework/views/View.h"

namespace hub {

// Shows only when it has something to say.
class LoginScreenErrorMessageView final : public framework::View {
public:
    LoginScreenErrorMessageView() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;
    void Display(const std::string& message);

private:
    engine::Ref<engine::Label> text;
};

// Always shows what it is told.
class LoginScreenMessageView final : public framework::View {
public:
    engine::ui::Node Tree() override;
    void SetText(const std::string& message);

private:
    engine::Ref<engine::Label> text;
};

// What stands beside the page where the parent logs in: that it waits, a way out, or what has gone wrong. Left alone it
// is empty.
class LoginScreenView final : public framework::View {
public:
    LoginScreenView() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;

    // A page that opens beside the program may have been closed without a word, so a way out follows.
    void AttemptAuthentication();
    void ShowError(const std::string& error);
    void OnSuccessfulAuthentication() { Clear(); }

    // Whether the page covers the program.
    bool UseFullscreenBrowser = false;
    // For a layout with buttons of its own. Ours asks in a dialog before.
    engine::Event<> OnAttemptLoginClick;
    engine::Event<> OnAttemptSignUpClick;
    engine::Event<> OnCancelLoginClick;
    engine::Event<> OnRetryLoginClick;

private:
    void Clear();
    engine::Task<> ShowCancelButton(engine::CancellationToken token);

    engine::Ref<engine::SceneObject> waiting;
    engine::Ref<engine::SceneObject> spinner;
    engine::Ref<LoginScreenErrorMessageView> message;
    engine::Ref<engine::SceneObject> retryButton;
    engine::Ref<engine::SceneObject> cancelButton;
    engine::CancellationSource m_Waiting;
};

}  // namespace hub
