/*
 * Turns queued input events into the state of one frame. Post only adds to the queue; BeginFrame
 * clears the per-frame part, ages the touches and feeds events to the Take overloads until the
 * queue is empty or one is refused. A refused event stays at the front, so it and those behind it
 * keep their order for the next frame. The queries read this shared state, and the capturing calls
 * change what later queries see.
 */
#include "engine/input/Input.h"

#include <algorithm>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <vector>

#include "engine/core/StaticReset.h"
#include "engine/core/Time.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Keyboard.h"

namespace engine {
namespace {

// A touch continues a series of taps when it begins this soon after the last one ended, and this near.
constexpr float kTapSeconds = 0.3f;
constexpr float kTapInches = 0.35f;

struct Tap {
    Vector2 position;
    float time = 0;
    int count = 0;
};

struct State {
    PointerKind kind = PointerKind::Mouse;
    std::deque<InputEvent> waiting;

    std::vector<Touch> touches;
    // From the number an event carries to the small id of its touch. Every id here belongs to a
    // listed touch, which is why Take can use the result of FindTouch unchecked.
    std::map<std::int64_t, int> fingerIds;
    // Holds ids of listed touches only: Capture checks for that and AgeTouches drops the rest.
    // BeginTouch relies on it when it compares sizes.
    std::set<int> captured;
    std::vector<Touch> uncaptured;
    Tap lastTap;

    // The finger that stands for the mouse.
    std::optional<int> mouseFinger;
    Vector2 mousePosition;

    std::set<Key> held;
    struct ThisFrame {
        std::set<Key> down;
        std::set<Key> up;
        std::set<Key> typed;
        std::string text;
        std::vector<TypingEvent> typing;
        bool keysHidden = false;
        float wheel = 0;
        bool mouseDown = false;
        bool mouseUp = false;
    } frame;
} state;

const StaticReset reset{[] { state = {}; }};

Touch* FindTouch(int fingerId) {
    const auto found = std::ranges::find(state.touches, fingerId, &Touch::fingerId);
    return found == state.touches.end() ? nullptr : &*found;
}

bool IsShown(Key key) {
    return !state.frame.keysHidden || key == Key::Escape || key == Key::Return;
}

// Ended touches have to go first, since the next two steps drop the ids that no longer have a
// touch. Leaving Began behind is also what lets Take accept further events for a touch.
void AgeTouches() {
    std::erase_if(state.touches, std::mem_fn(&Touch::HasEnded));
    std::erase_if(state.fingerIds, [](const auto& entry) { return !FindTouch(entry.second); });
    std::erase_if(state.captured, [](int fingerId) { return !FindTouch(fingerId); });
    for (Touch& touch : state.touches) {
        touch.phase = TouchPhase::Stationary;
        touch.deltaPosition = {};
    }
}

// Touches hands out a view of this list, so a span taken before a call to Capture must not be used
// after it.
void ListUncaptured() {
    state.uncaptured = state.touches;
    std::erase_if(state.uncaptured, [](const Touch& touch) { return state.captured.contains(touch.fingerId); });
}

void BeginTouch(std::int64_t pointer, Vector2 position) {
    Touch touch{.position = position};
    // Takes the smallest free id: with 0 and 2 in use, the new touch becomes 1.
    while (FindTouch(touch.fingerId)) {
        ++touch.fingerId;
    }
    // At 160 dots per inch "near" means 56 pixels. Before the first tap the count is 0, so even a
    // chance match gives the usual 1.
    if (Time::RealTime() - state.lastTap.time <= kTapSeconds &&
        Distance(position, state.lastTap.position) <= kTapInches * Screen::Dpi()) {
        touch.tapCount = state.lastTap.count + 1;
    }
    // Equal sizes mean that each touch already down is captured, or that there is none. The new
    // touch is not in the list yet, so it is the only one free to be the mouse.
    if (state.touches.size() == state.captured.size()) {
        state.mouseFinger = touch.fingerId;
        state.mousePosition = position;
        state.frame.mouseDown = true;
    }
    state.fingerIds[pointer] = touch.fingerId;
    state.touches.push_back(touch);
}

void ContinueTouch(Touch& touch, PointerEvent::Action action, Vector2 position) {
    if (position != touch.position) {
        touch.phase = TouchPhase::Moved;
        // Adds up over the frame: moves of 3 and 4 pixels to the right give 7.
        touch.deltaPosition += position - touch.position;
        touch.position = position;
    }
    if (action == PointerEvent::Action::Release) {
        touch.phase = TouchPhase::Ended;
        // Only a release counts as a tap; a cancelled touch leaves the series as it was.
        state.lastTap = {position, Time::RealTime(), touch.tapCount};
    } else if (action == PointerEvent::Action::Cancel) {
        touch.phase = TouchPhase::Canceled;
    }
    if (state.mouseFinger == touch.fingerId) {
        state.mousePosition = position;
        if (touch.HasEnded()) {
            state.mouseFinger.reset();
            state.frame.mouseUp = true;
        }
    } else if (state.touches.size() == 1 && state.captured.contains(touch.fingerId)) {
        // A lone captured finger is not the mouse, yet MousePosition goes on following it.
        state.mousePosition = position;
    }
}

// Each Take answers false for an event that would hide what this frame already shows: it has to wait.
bool Take(const PointerEvent& event) {
    const Rect screen = Screen::PlaceInWindow();
    // Flips y and makes the place relative to the screen: with its lower edge at 600, an event at
    // y 100 lands at 500.
    const Vector2 position{event.position.x - screen.x, screen.YMax() - event.position.y};
    if (const auto known = state.fingerIds.find(event.pointer); known != state.fingerIds.end()) {
        Touch& touch = *FindTouch(known->second);
        // A touch that began in this frame takes no more events until the next, so a quick press
        // and release show as Began and then Ended.
        if (touch.phase == TouchPhase::Began || touch.HasEnded()) {
            return false;
        }
        ContinueTouch(touch, event.action, position);
    } else if (event.action == PointerEvent::Action::Press) {
        // The new press could become the mouse again, and its "down" would then share a frame with
        // the "up" of the last one.
        if (state.frame.mouseUp) {
            return false;
        }
        BeginTouch(event.pointer, position);
    } else if (state.touches.empty()) {
        state.mousePosition = position;
    }
    return true;
}

bool Take(const KeyEvent& event) {
    // A release right after its press waits here too, so KeyDown and KeyUp of one stroke fall in
    // different frames.
    if (state.frame.typed.contains(event.key) || state.frame.up.contains(event.key)) {
        return false;
    }
    if (event.action == KeyEvent::Action::Release) {
        // The release of a key that was not held is consumed without a trace.
        if (state.held.erase(event.key) > 0) {
            state.frame.up.insert(event.key);
        }
        return true;
    }
    state.frame.typed.insert(event.key);
    state.frame.typing.emplace_back(
        KeyStroke{event.key, state.held.contains(Key::Shift), state.held.contains(Key::Control)});
    // A repeat finds the key already held, so it counts as typed but not as down.
    if (state.held.insert(event.key).second) {
        state.frame.down.insert(event.key);
    }
    return true;
}

bool Take(const TextEvent& event) {
    // A desktop leaves out the letter of a shortcut only if it is a Latin one.
    if (state.held.contains(Key::Control)) return true;
    // While somebody types, the characters go only to the ordered list that Typing returns.
    if (!state.frame.keysHidden) {
        state.frame.text += event.text;
    }
    state.frame.typing.emplace_back(event);
    return true;
}

bool Take(const CompositionEvent& event) {
    state.frame.typing.emplace_back(event);
    return true;
}

bool Take(const WheelEvent& event) {
    state.frame.wheel += event.notches;
    return true;
}

}  // namespace

PointerKind Input::Pointer() {
    return state.kind;
}

std::span<const Touch> Input::Touches() {
    return state.kind == PointerKind::Touch ? std::span<const Touch>(state.uncaptured) : std::span<const Touch>();
}

Vector2 Input::MousePosition() {
    return state.mousePosition;
}

bool Input::MouseButtonDown() {
    return state.frame.mouseDown;
}

bool Input::MouseButton() {
    return state.mouseFinger.has_value();
}

bool Input::MouseButtonUp() {
    return state.frame.mouseUp;
}

float Input::Wheel() {
    return state.frame.wheel;
}

bool Input::KeyDown(Key key) {
    return IsShown(key) && state.frame.down.contains(key);
}

bool Input::KeyUp(Key key) {
    return IsShown(key) && state.frame.up.contains(key);
}

bool Input::KeyTyped(Key key) {
    return IsShown(key) && state.frame.typed.contains(key);
}

bool Input::AnyKey() {
    return std::ranges::any_of(state.held, IsShown) || MouseButton();
}

const std::string& Input::TypedText() {
    return state.frame.text;
}

std::span<const TypingEvent> Input::Typing() {
    return state.frame.typing;
}

std::span<const Touch> Input::Fingers() {
    return state.touches;
}

void Input::Capture(int fingerId) {
    if (!FindTouch(fingerId)) {
        return;
    }
    state.captured.insert(fingerId);
    ListUncaptured();
    if (state.mouseFinger == fingerId) {
        // With no mouse finger the later release sets no mouseUp, so the press and its end both
        // vanish from the mouse queries.
        state.mouseFinger.reset();
        state.frame.mouseDown = false;
    }
}

void Input::CaptureWheel() {
    state.frame.wheel = 0;
}

void Input::SetPointer(PointerKind kind) {
    state.kind = kind;
}

void Input::Post(InputEvent event) {
    state.waiting.push_back(std::move(event));
}

void Input::BeginFrame() {
    state.frame = {};
    // Asked once, after the frame is cleared, so the answer holds for the whole frame even if
    // typing starts or stops during it.
    state.frame.keysHidden = Keyboard::IsTyping();
    AgeTouches();
    while (!state.waiting.empty() && std::visit([](const auto& event) { return Take(event); }, state.waiting.front())) {
        state.waiting.pop_front();
    }
    ListUncaptured();
}

}  // namespace engine
