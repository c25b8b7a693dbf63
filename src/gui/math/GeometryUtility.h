#pragma once

#include <span>
#include <vector>

#include "engine/core/Geometry.h"

namespace gui {

// Questions about rectangles and smooth paths that hit tests and layouts share.
// Pure functions, in any unit and whichever way y points.
class GeometryUtility {
public:
    // Whether the rectangle, grown by `margin`, holds the point. The right and bottom edges are outside.
    static bool RectContainsPnt(const engine::Rect& rect, engine::Vector2 point, float margin);
    // The larger of the horizontal and the vertical gap; 0 inside or on the edge.
    static float DistToRect(const engine::Rect& rect, engine::Vector2 point);

    static engine::Rect Union(const engine::Rect& a, const engine::Rect& b);
    // Scales about the centre.
    static engine::Rect ZoomRect(const engine::Rect& rect, float factor);
    static engine::Rect ZoomRect(const engine::Rect& rect, float widthFactor, float heightFactor);
    // Grows by `margin` on every side.
    static engine::Rect ExpandRect(const engine::Rect& rect, float margin);
    // Centres the rectangle on a point.
    static engine::Rect SyncRectCenter(const engine::Rect& rect, engine::Vector2 center);
    // Centres the rectangle on `target` when it is wider and lower than that; else it lies further left or down.
    static engine::Rect SyncRectCenter(const engine::Rect& rect, const engine::Rect& target);

    // A smooth path through all the points, with about `spacing` between the points of the path.
    static std::vector<engine::Vector2> CreateSpline(std::span<const engine::Vector2> points, float spacing);
};

}  // namespace gui
