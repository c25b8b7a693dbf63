#pragma once

#include <optional>

#include "engine/canvas/Button.h"
#include "hub/dialogs/UserDialogProvider.h"

namespace hub {

// A yes or no. Besides the texts it knows "ok", "closeButton" (the cross and a tap beside it say no), "isDestructive"
// and "progress". Escape says no where there is a cancel button, and else yes.
class UserChoiceDialog final : public UserDialog<bool> {
public:
    engine::ui::Node Tree() override;

private:
    void OnRequestSubscribed(engine::Observer<bool> observer, const UserDialogParameters& parameters) override;
    void OnRequestDisposed() override { m_Clicks.Clear(); }
    void OnRequestEscaped() override { Answer(!Cancellable()); }
    void Answer(bool answer);

    engine::Ref<engine::Button> m_OkButton;
    engine::Ref<engine::Button> m_CancelButton;
    engine::Ref<engine::Button> m_CloseButton;
    engine::Ref<engine::Button> m_OverlayButton;
    engine::Ref<engine::SceneObject> m_Progress;
    engine::Subscriptions m_Clicks;
    std::optional<engine::Observer<bool>> m_Observer;
};

class UserChoiceDialogProvider final : public UserDialogProvider<bool> {
public:
    UserChoiceDialogProvider() : UserDialogProvider(engine::ui::Embed<UserChoiceDialog>("UserChoiceDialog")) {}
};

}  // namespace hub
