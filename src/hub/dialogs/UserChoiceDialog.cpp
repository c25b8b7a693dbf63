/*
 * Lays out the yes or no dialog and turns its clicks into one answer. The base class calls Open
 * first, which fills the texts and settles Cancellable, and then OnRequestSubscribed, which relies
 * on that to show and wire the buttons. Closing the request clears the clicks, so that a later one
 * doesn't answer twice for each press.
 */
#include "hub/dialogs/UserChoiceDialog.h"

#include "framework/kit/Kit.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

// A red that hurts no eye.
constexpr Color kDestructive = Lerp(Color{1, 0, 0, 1}, kInk, 0.2f);

}  // namespace

// clang-format off
Node UserChoiceDialog::Tree() {
    // The base class owns the references to title and message, and Open writes to them.
    return DialogLayer("UserChoiceDialog", {
        Backdrop("Overlay").Into(m_OverlayButton),
        Sheet("Panel", 580, Seal("Icons/Info", kOcean), {
            Text("Title", kTitle).Into(m_Title),
            Text("Message", kBody).Into(m_Message),
            Wheel("Progress").Hidden().Into(m_Progress),
            ButtonRow("Buttons", {
                PaperButton("Cancel").Grow().With<FirstFocus>().Into(m_CancelButton),
                // Never coral or green, since its word may be "Cancel".
                WordButton("Ok", Tone::Tinted).Tint(kCalm).Grow().Into(m_OkButton),
            }),
            CloseButton("Close").Into(m_CloseButton),
        }),
    });
}
// clang-format on

void UserChoiceDialog::OnRequestSubscribed(Observer<bool> observer, const UserDialogParameters& parameters) {
    m_Observer = std::move(observer);
    const auto wire = [this](Button& button, bool answer) {
        m_Clicks.Add(button.onClick.Subscribe(WhileAlive([this, answer] { Answer(answer); })));
    };
    Node::Get<Label>(m_OkButton->Object(), "Label").SetText(parameters.Text("ok"));
    wire(*m_OkButton, true);
    if (parameters.IsTrue("isDestructive")) Node::Get<Picture>(m_OkButton->Object()).color = kDestructive;

    // A "cancel" that is present but none hides the button too, since Cancellable asks for a
    // value.
    m_CancelButton->Object().SetActive(Cancellable());
    if (Cancellable()) {
        Node::Get<Label>(m_CancelButton->Object(), "Label").SetText(parameters.Text("cancel"));
        wire(*m_CancelButton, false);
    }
    // Presence alone counts here, whatever the value, unlike "progress" and "isDestructive", which
    // must be true.
    const bool canBeClosed = parameters.Has("closeButton");
    m_CloseButton->Object().SetActive(canBeClosed);
    m_OverlayButton->SetInteractable(Cancellable() || canBeClosed);
    if (canBeClosed) {
        wire(*m_CloseButton, false);
        wire(*m_OverlayButton, false);
    }
    m_Progress->SetActive(parameters.IsTrue("progress"));
}

void UserChoiceDialog::Answer(bool answer) {
    // Next may make the listener let go or ask anew, which replaces the member. The copy sends the
    // end to the one who got the answer.
    const Observer<bool> observer = *m_Observer;
    observer.Next(answer);
    observer.Complete();
}

}  // namespace hub
