/*
 * Lays out the yes or no dialog and turns whatever the user does into one answer. When a request
 * is subscribed, its observer is kept and the buttons are labelled and wired; clicks and Escape
 * then all pass through Answer, which sends the value and ends the stream.
 */
#include "accounts/dialogs/UserChoiceDialog.h"

#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"

namespace accounts {

using namespace engine;
using namespace framework;
using namespace framework::kit;

// clang-format off
Node UserChoiceDialog::Tree() {
    return DialogLayer("ChoiceDialog", {
        Backdrop("Overlay").Into(m_OverlayButton),
        Sheet("Sheet", 600, PictureSeal("School/MascotSeal"), {
            Text("Title", kTitle).Into(m_Title),
            Text("Message", kBody).Into(m_Message),
            Wheel("Progress").With<View>(View::Starts::Hidden).Into(m_Progress),
            ButtonRow("Buttons", {
                PaperButton("Cancel").With<FirstFocus>().Into(m_CancelButton),
                // Never coral or green, since its word may be "Cancel".
                SecondaryButton("Ok").Into(m_OkButton),
            }),
            CloseButton("Close").With<SpokenName>("Corvane.Spoken.Close").Into(m_CloseButton),
        }),
    });
}
// clang-format on

void UserChoiceDialog::OnRequestSubscribed(Observer<bool> observer, const UserDialogRequest& request) {
    m_Observer = std::move(observer);
    const auto wire = [this](Button& button, bool answer) {
        // Kept together in m_Clicks, which Close empties through OnRequestDisposed, so a dialog
        // that is still fading out no longer reacts to clicks.
        m_Clicks.Add(button.onClick.Subscribe(WhileAlive([this, answer] { Answer(answer); })));
    };
    Node::Get<Label>(m_OkButton->Object(), "Label").SetText(request.ok);
    wire(*m_OkButton, true);
    m_CancelButton->Object().SetActive(Cancellable());
    m_CloseButton->Object().SetActive(Cancellable());
    // Without a cancel text a tap beside the sheet must not answer, as there is no "no" to give.
    m_OverlayButton->SetInteractable(Cancellable());
    if (Cancellable()) {
        Node::Get<Label>(m_CancelButton->Object(), "Label").SetText(request.cancel);
        for (Button* button : {m_CancelButton.Get(), m_CloseButton.Get(), m_OverlayButton.Get()}) wire(*button, false);
    }
    // The first argument has to hold exactly a bool: any_cast throws for anything else, even an
    // int of 1. Without arguments the wheel stays hidden.
    m_Progress->SetVisible(!request.args.empty() && std::any_cast<bool>(request.args.front()));
}

void UserChoiceDialog::Answer(bool answer) {
    // A copy, so that Complete still has its observer whatever the listener does to this dialog
    // during Next.
    const Observer<bool> observer = *m_Observer;
    observer.Next(answer);
    observer.Complete();
}

UserChoiceDialogProvider::UserChoiceDialogProvider() : UserDialogProvider(Embed<UserChoiceDialog>("ChoiceDialog")) {}

Stream<bool> RequestChoice(IUserDialogManager& manager, UserDialogRequest texts) {
    return manager.Request<bool>(std::move(texts));
}

Stream<bool> RequestChoice(IUserDialogManager& manager, UserDialogRequest texts, ChoiceProgress progress) {
    // Replaces any arguments the caller has put in, since the dialog reads its flag from the first
    // place.
    texts.args = {progress == ChoiceProgress::Shown};
    return RequestChoice(manager, std::move(texts));
}

}  // namespace accounts
