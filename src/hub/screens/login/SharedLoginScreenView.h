#pragma once

#include <string>

#include "engine/canvas/Button.h"
#include "framework/views/View.h"

namespace hub {

// Offers an account that another app on this device uses. It is empty until it has one.
class SharedLoginScreenView final : public framework::View {
public:
    SharedLoginScreenView() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;

    void SetUser(const std::string& userName);
    void ToggleButtons(bool active);
    // While the account is logged in. The hub has a spinner of its own.
    void ShowSpinnerAndDisableButtons() { ToggleButtons(false); }
    void HideSpinnerAndEnableButtons() { ToggleButtons(true); }

    engine::Event<> OnContinueClick;
    engine::Event<> OnDontUseAccountClick;

private:
    engine::Ref<engine::SceneObject> panel;
    engine::Ref<engine::Label> username;
    engine::Ref<engine::Button> continueButton;
    engine::Ref<engine::Button> dontUseAccountButton;
};

}  // namespace hub
