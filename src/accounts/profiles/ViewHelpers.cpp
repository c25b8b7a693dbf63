/*
 * Adds sounds and show-or-hide buttons to views.
 */
#include "accounts/profiles/ViewHelpers.h"

#include "engine/audio/Audio.h"
#include "engine/canvas/PointerArea.h"

namespace accounts {

using namespace engine;
using framework::View;

Routine ViewAudioHandler::SetVisibleAnimation(bool visible) {
    Audio::PlayEffect(visible ? visibleAudio : invisibleAudio);
    // Ends at once, so the view doesn't wait for the sound to finish.
    co_return;
}

void ViewLauncher::Start() {
    ui::Node::Get<Button>(Object()).onClick.Add(*this, [this] {
        if (view) view->SetVisible(!view->Visible());
    });
}

void ViewSwitcher::OnClick() {
    // The flag is set from the beginning of a drag to its end, so a click that arrives in between
    // is dropped.
    if (cancelOnDrag && m_Cancel) return;
    View& view = ui::Node::Get<View>(Object());
    view.SetVisible(!view.Visible());
}

void ViewSwitcher::Start() {
    if (button) button->onClick.Add(*this, [this] { OnClick(); });
    // Without a pointer area no drag is noticed, and every click counts.
    if (auto* const area = Object().GetComponent<PointerArea>()) {
        area->onDragBegin.Add(*this, [this](const PointerData&) { OnBeginDrag(); });
        area->onDragEnd.Add(*this, [this](const PointerData&) { OnEndDrag(); });
    }
}

}  // namespace accounts
