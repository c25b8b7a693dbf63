#pragma once

#include "engine/core/Geometry.h"

namespace engine {

// Turns, scales and moves points of a plane: a point p lands on origin + p.x * xAxis + p.y * yAxis.
// With y down, as on the screen, a positive angle turns clockwise.
// A new one changes nothing.
struct Transform2D {
    Vector2 xAxis{1, 0};
    Vector2 yAxis{0, 1};
    Vector2 origin{0, 0};

    static Transform2D Translation(Vector2 offset);
    static Transform2D Rotation(float degrees, Vector2 pivot);
    static Transform2D Scaling(Vector2 scale, Vector2 pivot);

    Vector2 Apply(Vector2 point) const;
    // The smallest upright rectangle around what becomes of this one.
    Rect Apply(const Rect& rect) const;
    Transform2D Inverse() const;
    // Whether it only moves, scales and mirrors.
    bool IsUpright() const;
    bool operator==(const Transform2D&) const = default;
    // First `inner`, then this one.
    Transform2D operator*(const Transform2D& inner) const;
};

}  // namespace engine
