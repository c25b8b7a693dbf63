#pragma once

#include <span>
#include <string>

#include "engine/core/Geometry.h"
#include "engine/input/InputEvent.h"

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

// Positions are device pixels, y up.
struct Touch {
    // The smallest number that no other listed touch has.
    int fingerId = 0;
    Vector2 position;
    Vector2 deltaPosition;
    TouchPhase phase = TouchPhase::Began;
    // 2 for the second of two quick touches in one place, and so on.
    int tapCount = 1;

    bool HasEnded() const { return phase == TouchPhase::Ended || phase == TouchPhase::Canceled; }
};

// What the game takes the pointer for, whatever the device really is.
enum class PointerKind { Mouse, Touch };

// Pointer and keys as they stand in this frame. "Down" and "up" hold for exactly one frame each:
// a press that is shorter than a frame is spread over two.
class Input {
public:
    static PointerKind Pointer();

    // Oldest first; an ended touch is still listed in its last frame. Empty unless the pointer kind is Touch.
    static std::span<const Touch> Touches();

    // Device pixels, y up. The first finger also counts as the mouse with its primary button.
    static Vector2 MousePosition();
    static bool MouseButtonDown();
    static bool MouseButton();
    static bool MouseButtonUp();
    // Notches in this frame; away from the user is positive.
    static float Wheel();

    static bool KeyDown(Key key);
    static bool KeyUp(Key key);
    // Went down, or is repeating as it is held: for editing text.
    static bool KeyTyped(Key key);
    // A key or the mouse button.
    static bool AnyKey();
    // The characters typed in this frame.
    static const std::string& TypedText();
    // Keys and characters in the order in which they came, also those that are hidden while somebody types.
    static std::span<const TypingEvent> Typing();

    // Every finger, the mouse's too, whatever the pointer kind and whoever has captured it.
    static std::span<const Touch> Fingers();
    // Hides a finger, through its last frame, from all questions but Fingers and MousePosition.
    static void Capture(int fingerId);
    // For this frame.
    static void CaptureWheel();

    static void SetPointer(PointerKind kind);
    // The window and simulated fingers report here; it shows from the next frame on.
    static void Post(InputEvent event);
    static void BeginFrame();
};

}  // namespace engine
