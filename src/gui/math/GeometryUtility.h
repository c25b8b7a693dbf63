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
    // Edges that only touch don't cross.
    static bool RctCrossRct(const engine::Rect& a, const engine::Rect& b) { return a.Overlaps(b); }
    static engine::Vector2 GetPosFromRect(const engine::Rect& rect) { return rect.Position(); }
    static engine::Vector2 GetSizeFromRect(const engine::Rect& rect) { return rect.Size(); }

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
    // The same with given directions at its two ends, and that for two points.
    static std::vector<engine::Vector2> CreateSpline(std::span<const engine::Vector2> points, engine::Vector2 leaving,
                                                     engine::Vector2 arriving, float spacing);
    static std::vector<engine::Vector2> CreateSpline(engine::Vector2 from, engine::Vector2 leaving, engine::Vector2 to,
                                                     engine::Vector2 arriving, float spacing);
    // The direction of a path at `point`: the chord at a gentle bend, the unit bisector at a sharp one.
    static engine::Vector2 CalcTangent(engine::Vector2 before, engine::Vector2 point, engine::Vector2 after);
};

}  // namespace gui
