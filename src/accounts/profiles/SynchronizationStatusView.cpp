/*
 * Shows a synchronisation state as an icon and passes on taps.
 */
#include "accounts/profiles/SynchronizationStatusView.h"

namespace accounts {

using namespace engine;

ui::Node SynchronizationStatusView::Tree() {
    return ui::Icon("SynchronizationStatus", "Icons/SyncSynchronized").Into(m_Image);
}

void SynchronizationStatusView::SetState(profiles::SynchronizationState state) {
    // The exchange returns the old state, so setting the same one again loads no picture.
    if (std::exchange(m_State, state) != state) Refresh();
}

void SynchronizationStatusView::Refresh() {
    // The picture is found by the state's name, so each state needs one.
    m_Image->SetPicture(fmt::format("Icons/Sync{}", ToString(m_State)));
}

void SynchronizationStatusView::Start() {
    View::Start();
    Refresh();
    if (auto* const button = Object().GetComponent<Button>()) button->onClick.Add(*this, [this] { onTouch(); });
}

}  // namespace accounts
