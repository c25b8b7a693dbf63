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
    // Off while the account is logged in.
    void ToggleButtons(bool active);

    engine::Event<> OnContinueClick;
    engine::Event<> OnDontUseAccountClick;

private:
    engine::Ref<engine::SceneObject> panel;
    engine::Ref<engine::Label> username;
    engine::Ref<engine::Button> continueButton;
    engine::Ref<engine::Button> dontUseAccountButton;
};

}  // namespace hub
