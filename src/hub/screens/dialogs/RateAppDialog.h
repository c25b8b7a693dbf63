/*
 * Puts the rating question to the user as a dialog request whose outcome is a RateAppDialogResult.
 * RequestRateApp names only that result type to the manager; the provider, bound to the same type,
 * supplies the embedded RateAppDialog. The observer and the click subscriptions belong to a
 * request, while the RateAppManager that the dialog refers to is a component of its own. A caller
 * deals with the stream of results and not with the dialog.
 */
#pragma once

#include <optional>

#include "engine/canvas/Button.h"
#include "engine/canvas/TextField.h"
#include "hub/core/LocalizeText.h"
#include "hub/dialogs/UserDialogProvider.h"
#include "hub/screens/dialogs/RateAppManager.h"
#include "hub/screens/dialogs/ScreenKeyboard.h"

namespace hub {

enum class RateAppDialogResult { RatingRequested, RateSkipped, FeedbackSkipped, FeedbackSubmitted };

// Asks whether the child enjoys the game. A yes leads to the store's review, a no to a few words on what could be
// better. Escape says no.
class RateAppDialog final : public UserDialog<RateAppDialogResult> {
public:
    engine::ui::Node Tree() override;

    // Left alone there is none.
    IScreenKeyboard* keyboard = nullptr;

private:
    void OnRequestSubscribed(engine::Observer<RateAppDialogResult> newObserver,
                             const UserDialogParameters& parameters) override;
    // The handlers kept in m_Clicks end with the request, so a later click can't reach the dialog
    // through them.
    void OnRequestDisposed() override { m_Clicks.Clear(); }
    void OnRequestEscaped() override { Cancellable() ? OnNo() : OnYes(); }
    void Update() override;

    void OnYes();
    void OnNo();
    void OnSubmit();
    void ShowFeedbackPanel();
    void Answer(RateAppDialogResult result, const std::string& event);

    engine::Ref<engine::Button> yesButton;
    engine::Ref<engine::Button> noButton;
    engine::Ref<engine::Button> closeButtonRatePanel;
    engine::Ref<engine::Button> closeButtonFeedbackPanel;
    engine::Ref<engine::Button> submitButton;
    engine::Ref<engine::SceneObject> m_Question;
    engine::Ref<engine::SceneObject> feedbackPanel;
    engine::Ref<engine::Animator> animator;
    engine::Ref<engine::TextField> inputField;
    engine::Ref<LocalizeText> messageLocalizeText;
    engine::Ref<RateAppManager> rateAppManager;
    // Empty until a request has subscribed, so it may be used only after that.
    std::optional<engine::Observer<RateAppDialogResult>> observer;
    engine::Subscriptions m_Clicks;
};

class RateAppDialogProvider final : public UserDialogProvider<RateAppDialogResult> {
public:
    RateAppDialogProvider() : UserDialogProvider(engine::ui::Embed<RateAppDialog>("RateAppDialog")) {}
};

namespace RateAppeDialogExtension {

inline engine::Stream<RateAppDialogResult> RequestRateApp(IUserDialogManager& manager) {
    return manager.Request<RateAppDialogResult>({{"cancel", "X"}});
}

}  // namespace RateAppeDialogExtension
}  // namespace hub
