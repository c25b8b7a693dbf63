#include "gui/input/MouseFinger.h"

#include <algorithm>
#include <optional>

#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "gui/input/MouseController.h"
#include "gui/screen/GUIUtility.h"

namespace gui {

using namespace engine;

namespace {

// One moment of a press, as the mouse and as a finger show it.
struct Moment {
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
    return std::ranges::any_of(Input::Touches(),
                               [&](const Touch& touch) { return moment.ofTouch(touch) && isInside(touch.position); });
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

}  // namespace gui
