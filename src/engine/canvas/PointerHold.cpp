#include "engine/canvas/PointerHold.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"

namespace engine {
namespace {

using Handler = void (Control::*)(const PointerData&);

bool IsUsable(const Ref<Control>& control) {
    return control && control->IsRunning() && control->IsInteractable() && control->GetRect().IsShown();
}

// The list is a copy, since a handler may end the hold.
void Tell(std::vector<Ref<Control>> controls, Handler handler, const PointerData& pointer) {
    for (const Ref<Control>& control : controls) {
        if (control) (*control.*handler)(pointer);
    }
}

}  // namespace

PointerHold::PointerHold(const Touch& finger, CanvasRect& hit, std::span<const std::shared_ptr<PointerHold>> others)
    : m_FingerId(finger.fingerId),
      m_Threshold(kDragThreshold * hit.PixelsPerUnit()),
      m_Pointer{.position = finger.position, .pressPosition = finger.position, .tapCount = finger.tapCount} {
    bool isNearest = true;
    for (const CanvasRect* rect = &hit; rect; rect = rect->Parent()) {
        std::vector<Control*> controls = rect->Object().GetComponents<Control>();
        std::erase_if(controls, [](const Control* control) { return !control->IsRunning(); });
        for (Control* control : controls) {
            const auto involves = [control](const auto& other) { return other->Involves(*control); };
            if (!IsUsable(control) || std::ranges::any_of(others, involves)) continue;
            m_Candidates.emplace_back(control);
            if (isNearest) m_Pressed.emplace_back(control);
        }
        isNearest = isNearest && controls.empty();
    }
}

bool PointerHold::Involves(const Control& control) const {
    // Those that are pressed are candidates too, or else the one that is dragged.
    return m_Dragged.Get() == &control || std::ranges::count(m_Candidates, &control, &Ref<Control>::Get) > 0;
}

void PointerHold::Press() {
    // A press on a list that still glides only stops it: the child hasn't aimed at what happens to pass by.
    const auto gliding = std::ranges::find_if(m_Candidates, [](const auto& control) { return control->IsGliding(); });
    if (gliding != m_Candidates.end()) m_Pressed = {*gliding};
    Tell(m_Pressed, &Control::OnPointerDown, m_Pointer);
}

void PointerHold::Follow() {
    const auto finger = std::ranges::find(Input::Fingers(), m_FingerId, &Touch::fingerId);
    if (finger == Input::Fingers().end() || finger->phase == TouchPhase::Canceled) return Cancel();
    m_Pointer.position = finger->position;
    m_Pointer.delta = finger->deltaPosition;

    LetGoOfUnusable();
    if (Distance(m_Pointer.position, m_Pointer.pressPosition) >= m_Threshold) OfferDrag();
    Tell(m_Pressed, &Control::OnPointerHeld, m_Pointer);
    Tell({m_Dragged}, &Control::OnDragMove, m_Pointer);
    if (finger->HasEnded()) Lift();
}

void PointerHold::Cancel() {
    m_IsOver = true;
    m_Candidates.clear();
    Tell(std::exchange(m_Pressed, {}), &Control::OnPointerUp, m_Pointer);
    Tell({std::exchange(m_Dragged, {})}, &Control::OnDragEnd, m_Pointer);
}

void PointerHold::OfferDrag() {
    const Vector2 travel = m_Pointer.position - m_Pointer.pressPosition;
    const Axis axis = std::abs(travel.x) > std::abs(travel.y) ? Axis::Horizontal : Axis::Vertical;
    const auto taker = std::ranges::find_if(
        m_Candidates, [axis](const auto& control) { return IsUsable(control) && control->TakesDrag(axis); });
    if (taker == m_Candidates.end()) return;

    m_Dragged = *taker;
    m_Candidates.clear();
    std::vector<Ref<Control>> losers = std::exchange(m_Pressed, {});
    if (std::erase(losers, m_Dragged) > 0) m_Pressed = {m_Dragged};
    Tell(losers, &Control::OnPointerUp, m_Pointer);
    Tell({m_Dragged}, &Control::OnDragBegin, m_Pointer);
}

void PointerHold::LetGoOfUnusable() {
    for (const Ref<Control>& control : std::vector(m_Pressed)) {
        if (!IsUsable(control) && std::erase(m_Pressed, control) > 0) Tell({control}, &Control::OnPointerUp, m_Pointer);
    }
    if (!IsUsable(m_Dragged)) Tell({std::exchange(m_Dragged, {})}, &Control::OnDragEnd, m_Pointer);
}

void PointerHold::Lift() {
    // Judged before the release, which lets a pressed button spring back to its size.
    std::vector<Ref<Control>> clicked = m_Dragged ? std::vector<Ref<Control>>() : m_Pressed;
    std::erase_if(clicked, [this](const auto& control) { return !control || !control->IsUnder(m_Pointer); });
    Cancel();
    Tell(clicked, &Control::OnPointerClick, m_Pointer);
}

}  // namespace engine
