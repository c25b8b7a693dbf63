#pragma once

#include <optional>

#include "engine/graphics/DrawList.h"

namespace engine {

// Where and how one rectangle of a canvas appears, with all that its parents add. Device pixels, y down.
struct CanvasPen {
    // On whole pixels, before the transform.
    Rect box{};
    // Changes nothing unless the object or a parent is scaled or turned.
    Transform2D transform{};
    float pixelsPerUnit = 1;
    float alpha = 1;
    std::optional<Rect> clip{};
    bool touchable = true;
    // How far offsets have moved it from where the layout put it.
    Vector2 shift{};

    // The upright rectangle around it on the screen.
    Rect Bounds() const { return transform.Apply(box); }
    // Inside the box and the clip.
    bool Covers(Vector2 point) const;

    // Adds a command that is placed like the box to the frame, with this transform, alpha and clip.
    void Draw(DrawCommand command) const;
    void ClipTo(const Rect& onScreen);
};

// Between the pointer's pixels, which run up, and the pen's, which run down. The same either way.
Vector2 FlipY(Vector2 onScreen);

}  // namespace engine
