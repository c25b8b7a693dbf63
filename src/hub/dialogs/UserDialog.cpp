/*
 * Holds what every dialog does around a request: filling the texts, marking it as waiting, passing
 * Escape on and withdrawing it once.
 */
#include "hub/dialogs/UserDialog.h"

#include "engine/core/Time.h"
#include "engine/input/Input.h"

namespace hub {

using namespace engine;

void UserDialog<>::Dispose() {
    Close();
    SetVisible(false);
}

void UserDialog<>::Open(const UserDialogParameters& parameters) {
    m_IsWaitingForUser = true;
    m_Cancellable = parameters.IsSet("cancel");
    // Update compares against this frame to ignore Escape in it.
    m_FirstFrame = Time::FrameCount();
    if (m_Title) {
        m_Title->Object().SetActive(parameters.Has("title"));
        m_Title->SetText(parameters.Text("title"));
    }
    if (m_Message && parameters.Has("message")) m_Message->SetText(parameters.Text("message"));
}

void UserDialog<>::Close() {
    // The flag falls before the call, so closing again, as on destruction, does nothing.
    if (std::exchange(m_IsWaitingForUser, false)) OnRequestDisposed();
}

void UserDialog<>::Update() {
    // The press that has opened it doesn't answer it too.
    if (m_FirstFrame != Time::FrameCount() && Input::KeyDown(Key::Escape)) OnRequestEscaped();
}

}  // namespace hub
