/*
 * The part that dialogs share whatever their answer: Open fills in the texts and starts waiting,
 * Update passes Escape on while it waits, and Close ends that.
 */
#include "accounts/dialogs/UserDialog.h"

#include "engine/core/Time.h"
#include "engine/input/Input.h"

namespace accounts {

using namespace engine;

void UserDialog<>::Dispose() {
    m_Request.Cancel();
    SetVisible(false);
}

void UserDialog<>::Open(const UserDialogRequest& request, Subscription withdrawal) {
    m_Request = std::move(withdrawal);
    m_IsWaitingForUser = true;
    // An empty cancel text is the one sign that a dialog can't be refused.
    m_Cancellable = !request.cancel.empty();
    m_FirstFrame = Time::FrameCount();
    m_Title->SetText(request.title);
    m_Title->Object().SetActive(!request.title.empty());
    m_Message->SetText(request.message);
}

void UserDialog<>::Close() {
    // From here on Escape no longer reaches this dialog, though it may stay on the screen a little
    // longer.
    m_IsWaitingForUser = false;
    OnRequestDisposed();
}

void UserDialog<>::Update() {
    // The press that has opened it doesn't answer it too.
    if (m_IsWaitingForUser && m_FirstFrame != Time::FrameCount() && Input::KeyDown(Key::Escape)) OnRequestEscaped();
}

}  // namespace accounts
