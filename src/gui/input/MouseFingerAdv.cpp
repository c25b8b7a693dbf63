/*
 * Reduces the mouse or a list of touches to one pointer. With fingers, `InputButtonDown` stores
 * the ID of the master, and the later questions look that ID up among the current touches. A
 * release does not clear the ID, so the next press is refused until `m_MasterFinger` is set back.
 * The mouse passes by both the master and the event rectangles. Scrolling has its own finger and
 * remembered movement: `UpdateToucheSlide` chooses the finger that `getSlideValue` reads.
 */
#include "gui/input/MouseFingerAdv.h"

#include <algorithm>

#include "engine/core/StaticReset.h"
#include "gui/app/AppStatusManager.h"
#include "gui/input/MouseController.h"
#include "gui/input/MouseFinger.h"
#include "gui/screen/GUIUtility.h"

namespace gui {

using namespace engine;

namespace {

constexpr std::size_t kLongestTrail = 100;

std::vector<Rect> eventRects;
std::deque<MouseFingerAdv::TouchPosInfo> trail;
float lastSlideMovement = 0;

// Brings all the shared state back to its starting values; a static left out here would keep its
// value over a reset.
const StaticReset reset{[] {
    MouseFingerAdv::m_MasterFinger = MouseFingerAdv::m_SlideID = MouseFingerAdv::kNoFinger;
    MouseFingerAdv::m_EventRectForced = true;
    eventRects.clear();
    trail.clear();
    lastSlideMovement = 0;
}};

template <class Condition>
const Touch* FirstTouch(Condition condition) {
    const auto touches = Input::Touches();
    const auto found = std::ranges::find_if(touches, condition);
    return found == touches.end() ? nullptr : &*found;
}

const Touch* TouchOf(int fingerId) {
    return FirstTouch([fingerId](const Touch& touch) { return touch.fingerId == fingerId; });
}

const Touch* MasterTouch() {
    return TouchOf(MouseFingerAdv::m_MasterFinger);
}

bool HasBegun(const Touch& touch) {
    return touch.phase == TouchPhase::Began;
}

bool IsHeld(const Touch& touch) {
    return touch.phase == TouchPhase::Moved || touch.phase == TouchPhase::Stationary;
}

bool IsOver(const Touch& touch) {
    return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
}

bool IsInside(const Rect& where, Vector2 pointerPosition) {
    return where.Contains(GUIUtility::FlipY(pointerPosition));
}

bool IsPointerInside(const Rect& where) {
    if (!MouseFinger::IsMultiTouch()) return IsInside(where, Input::MousePosition());
    const Touch* master = MasterTouch();
    return master && IsInside(where, master->position);
}

// While the rectangles are enforced and none are set, no touch can begin.
bool MayBeginAt(Vector2 position) {
    return !MouseFingerAdv::m_EventRectForced ||
           std::ranges::any_of(eventRects, [&](const Rect& rect) { return IsInside(rect, position); });
}

// Refuses while there is a master, even if that finger has already left the screen, so a second
// finger can't take over a press.
bool MakeMaster(const Touch* touch) {
    if (!touch || MouseFingerAdv::m_MasterFinger != MouseFingerAdv::kNoFinger) return false;
    MouseFingerAdv::m_MasterFinger = touch->fingerId;
    return true;
}

Vector2 Sampled(Vector2 position, TouchPhase phase) {
    if (AppStatusManager::editorMode == AppStatusManager::EditorMode::Debug) {
        // Each call adds a sample, so several questions for the position in one frame leave
        // several entries.
        trail.push_back({position, phase});
        if (trail.size() > kLongestTrail) trail.pop_front();
    }
    return position;
}

}  // namespace

bool MouseFingerAdv::InputButtonDown() {
    if (MouseController::m_InputBlocked) return false;
    if (!MouseFinger::IsMultiTouch()) return Input::MouseButtonDown();
    const Touch* first = FirstTouch(HasBegun);
    // Only the first new touch is tried: if it lies outside the event rectangles, a second one
    // that began inside in the same frame is not considered. `MakeMaster` comes last because it
    // changes state.
    return first && MayBeginAt(first->position) && MakeMaster(first);
}

bool MouseFingerAdv::InputButtonDown(const Rect& where) {
    if (MouseController::m_InputBlocked) return false;
    if (!MouseFinger::IsMultiTouch()) return Input::MouseButtonDown() && IsPointerInside(where);
    // Here the search itself includes the place, so a new touch elsewhere doesn't hide one inside.
    // The event rectangles are not asked.
    return MakeMaster(
        FirstTouch([&](const Touch& touch) { return HasBegun(touch) && IsInside(where, touch.position); }));
}

bool MouseFingerAdv::InputButtonUp() {
    if (MouseController::m_InputBlocked) return false;
    if (!MouseFinger::IsMultiTouch()) return Input::MouseButtonUp();
    const Touch* master = MasterTouch();
    // A vanished finger counts as released, so whoever follows the press isn't left waiting for an
    // end that never shows.
    return !master || IsOver(*master);
}

bool MouseFingerAdv::InputButtonUp(const Rect& where) {
    // With fingers this needs a master that is still listed, since a vanished one has no position
    // to test.
    return InputButtonUp() && IsPointerInside(where);
}

bool MouseFingerAdv::InputButton() {
    if (MouseController::m_InputBlocked) return false;
    if (!MouseFinger::IsMultiTouch()) return Input::MouseButton();
    const Touch* master = MasterTouch();
    // A touch in its first frame is not held yet; that frame belongs to `InputButtonDown`.
    return master && IsHeld(*master);
}

bool MouseFingerAdv::InputButton(const Rect& where) {
    return InputButton() && IsPointerInside(where);
}

Vector2 MouseFingerAdv::InputPos() {
    if (!MouseFinger::IsMultiTouch()) return Sampled(Input::MousePosition(), TouchPhase::Moved);
    const Touch* master = MasterTouch();
    return master ? Sampled(master->position, master->phase) : Vector2{-1, -1};
}

Vector2 MouseFingerAdv::GetTouchPosRatio() {
    const Touch* held = FirstTouch(IsHeld);
    if (MouseFinger::IsMultiTouch() ? !held : !Input::MouseButton()) return {0.5f, 0.5f};
    const Vector2 position = GUIUtility::FlipY(held ? held->position : Input::MousePosition());
    const Vector2 device = GUIUtility::DeviceSize();
    // In a window of 1920 by 1000 pixels, a press 480 from the left and 200 from the top gives
    // (0.25, 0.2).
    return {position.x / device.x, position.y / device.y};
}

bool MouseFingerAdv::CheckStillTouching(int fingerId) {
    const Touch* touch = TouchOf(fingerId);
    return touch && touch->phase != TouchPhase::Canceled;
}

int MouseFingerAdv::MasterTapCount() {
    const Touch* master = MasterTouch();
    return master ? master->tapCount : 0;
}

void MouseFingerAdv::SetLEventRect(std::span<const Rect> rects) {
    eventRects.clear();
    for (const Rect& rect : rects) {
        // The margin is added before the conversion, so it scales with the screen like the
        // rectangle itself.
        eventRects.push_back(GUIUtility::AdaptToScreenRect(rect.Grown(AppStatusManager::CardSize / 4)));
    }
}

const std::vector<Rect>& MouseFingerAdv::EventRects() {
    return eventRects;
}

void MouseFingerAdv::UpdateToucheSlide() {
    if (m_SlideID != kNoFinger) {
        const Touch* sliding = TouchOf(m_SlideID);
        if (!sliding || IsOver(*sliding)) m_SlideID = kNoFinger;
        // Returns even after letting go, so a new finger is picked up in the next call at the
        // earliest.
        return;
    }
    for (const Touch& touch : Input::Touches()) {
        // Without a break, the last of several new touches wins.
        if (HasBegun(touch)) m_SlideID = touch.fingerId;
    }
}

float MouseFingerAdv::getSlideValue() {
    if (const Touch* sliding = TouchOf(m_SlideID)) lastSlideMovement = sliding->deltaPosition.y;
    // Touch movement has y up, so a change of -12 gives 12, which is downwards.
    return -lastSlideMovement;
}

const std::deque<MouseFingerAdv::TouchPosInfo>& MouseFingerAdv::TouchTrail() {
    return trail;
}

}  // namespace gui
