/*
 * Answers press, release and hold questions by pairing each moment with two tests, one for the
 * mouse and one for a touch. The public methods only choose the moment and pass on the target.
 * Rectangles go through `HappensIn`, which accepts any finger, while pictures and texts go through
 * `HappensOn`, which judges a single one. Nothing is stored between calls.
 */
#include "gui/input/MouseFinger.h"

#include <algorithm>
#include <optional>

#include "engine/graphics/GUITexture.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "gui/input/MouseController.h"
#include "gui/screen/GUIUtility.h"

namespace gui {

using namespace engine;

namespace {

// One moment of a press, as the mouse and as a finger show it.
struct Moment {
    // Plain function pointers are enough because the lambdas capture nothing, and they let the
    // moments be constants.
    bool (*ofMouse)();
    bool (*ofTouch)(const Touch&);
};

constexpr Moment kPress{Input::MouseButtonDown, [](const Touch& touch) { return touch.phase == TouchPhase::Began; }};
constexpr Moment kRelease{Input::MouseButtonUp, [](const Touch& touch) { return touch.phase == TouchPhase::Ended; }};
constexpr Moment kHold{Input::MouseButton, [](const Touch& touch) { return touch.phase != TouchPhase::Canceled; }};

bool HappensIn(const Rect& where, const Moment& moment) {
    if (MouseController::m_InputBlocked) return false;
    const auto isInside = [&](Vector2 position) { return where.Contains(GUIUtility::FlipY(position)); };
    if (!MouseFinger::IsMultiTouch()) return moment.ofMouse() && isInside(Input::MousePosition());
    // Moment and place must fit the same finger: one that lifts outside while another rests inside
    // is no release.
    return std::ranges::any_of(Input::Touches(),
                               [&](const Touch& touch) { return moment.ofTouch(touch) && isInside(touch.position); });
}

// Of several fingers, the first decides.
bool HappensOn(const GUIElement& element, const Moment& moment) {
    if (!MouseFinger::IsMultiTouch()) return moment.ofMouse() && MouseFinger::HitTest(element, Input::MousePosition());
    const auto touches = Input::Touches();
    // Resting fingers are passed over when a press is sought; of two that begin together, a hit by
    // the second alone gives no.
    const auto first = std::ranges::find_if(touches, moment.ofTouch);
    return first != touches.end() && MouseFinger::HitTest(element, first->position);
}

bool HappensOn(const SceneObject* button, const Moment& moment) {
    // A null or inactive object and one without a picture all end as null here, so the next line
    // needs a single check.
    const GUITexture* picture = button && button->IsActiveInHierarchy() ? button->GetComponent<GUITexture>() : nullptr;
    return picture && HappensOn(*picture, moment);
}

}  // namespace

bool MouseFinger::IsMultiTouch() {
    return Input::Pointer() == PointerKind::Touch;
}

bool MouseFinger::TestButtonDown(const Rect& where) {
    return HappensIn(where, kPress);
}

bool MouseFinger::TestButtonUp(const Rect& where) {
    return HappensIn(where, kRelease);
}

bool MouseFinger::TestButton(const Rect& where) {
    return HappensIn(where, kHold);
}

bool MouseFinger::TestButtonDown(const GUIElement& element) {
    return HappensOn(element, kPress);
}

bool MouseFinger::TestButtonUp(const GUIElement& element) {
    return HappensOn(element, kRelease);
}

bool MouseFinger::TestButtonDown(const SceneObject* button) {
    return HappensOn(button, kPress);
}

bool MouseFinger::TestButtonUp(const SceneObject* button) {
    return HappensOn(button, kRelease);
}

bool MouseFinger::HitTest(const GUIElement& element, Vector2 position) {
    return element.HitTest({position.x, position.y, 0});
}

}  // namespace gui
