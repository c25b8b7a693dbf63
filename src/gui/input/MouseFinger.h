#pragma once

#include "engine/core/Geometry.h"

namespace engine {
class SceneObject;
class GUIElement;
}  // namespace engine

namespace gui {

// Asks what the mouse or any finger does in this frame, for buttons and menus.
// Rectangles are in device pixels with y down; their right and bottom edges are outside.
// While a popup blocks input every rectangle test says no.
class MouseFinger {
public:
    // Whether the game listens to fingers rather than to the mouse.
    static bool IsMultiTouch();

    // A press began inside.
    static bool TestButtonDown(const engine::Rect& where);
    // A press was released inside.
    static bool TestButtonUp(const engine::Rect& where);
    // A press is held inside. A finger still counts in the frame in which it lifts.
    static bool TestButton(const engine::Rect& where);

    // The same for a screen picture or text. These answer even while input is blocked.
    static bool TestButtonDown(const engine::GUIElement& element);
    static bool TestButtonUp(const engine::GUIElement& element);
    // The same for the screen picture of an object; no for a missing or inactive one.
    static bool TestButtonDown(const engine::SceneObject* button);
    static bool TestButtonUp(const engine::SceneObject* button);
    // `position` is in device pixels with y up.
    static bool HitTest(const engine::GUIElement& element, engine::Vector2 position);
};

}  // namespace gui
