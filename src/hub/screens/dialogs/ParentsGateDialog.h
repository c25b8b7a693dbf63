#pragma once

#include <optional>

#include "engine/canvas/Button.h"
#include "engine/canvas/TextField.h"
#include "hub/dialogs/UserDialogProvider.h"
#include "hub/screens/dialogs/ParentsGateDialogProviderExtension.h"
#include "hub/screens/dialogs/ScreenKeyboard.h"

namespace hub {

// Asks for the year of birth, and lets adults pass. There is one attempt; whoever fails may ask for the gate again.
// With "closeButton" there is a way back. Escape does nothing.
class ParentsGateDialog final : public UserDialog<ParentsGateDialogResult> {
public:
    engine::ui::Node Tree() override;

    // Left alone there is none.
    IScreenKeyboard* keyboard = nullptr;

private:
    void OnRequestSubscribed(engine::Observer<ParentsGateDialogResult> newObserver,
                             const UserDialogParameters& parameters) override;
    void OnRequestDisposed() override { m_Listening.Clear(); }
    void OnRequestEscaped() override {}
    void Update() override;

    void CheckEditStatus(const std::string& text);
    void Validate();
    engine::Task<> Finish(bool passed);
    void Close();
    void Answer(ParentsGateDialogResult result);

    engine::Ref<engine::Button> closeButton;
    engine::Ref<engine::Button> overlayButton;
    engine::Ref<engine::Animator> animator;
    engine::Ref<engine::TextField> inputField;
    std::optional<engine::Observer<ParentsGateDialogResult>> observer;
    engine::Subscriptions m_Listening;
};

class ParentsGateDialogProvider final : public UserDialogProvider<ParentsGateDialogResult> {
public:
    ParentsGateDialogProvider() : UserDialogProvider(engine::ui::Embed<ParentsGateDialog>("ParentsGateDialog")) {}
};

}  // namespace hub
