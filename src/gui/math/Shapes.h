#pragma once

#include <span>

#include "engine/core/Geometry.h"

// Questions about segments, angles and polygons. Pure functions, whichever way y points; edges count as inside. They
// are for tools with drawn gestures; the game has none.
namespace gui::Shapes {

// A quarter turn.
constexpr engine::Vector2 ComputeOrtho(engine::Vector2 vector) {
    return {-vector.y, vector.x};
}
constexpr float VectorProduct(engine::Vector2 a, engine::Vector2 b) {
    return a.x * b.y - a.y * b.x;
}

// To the endless line through `a` and `b`; to the point, where they are one.
float DistPntLine(engine::Vector2 point, engine::Vector2 a, engine::Vector2 b);
float DistPntSegment(engine::Vector2 point, engine::Vector2 a, engine::Vector2 b);

// In the band that crosses the segment at a right angle.
bool PntIsInsideSegmentSector(engine::Vector2 point, engine::Vector2 a, engine::Vector2 b);
// Between the arms from `summit` to `a` and to `b`.
bool PntIsInsideAngle(engine::Vector2 point, engine::Vector2 summit, engine::Vector2 a, engine::Vector2 b);
bool PntIsInsideTriangle(engine::Vector2 point, engine::Vector2 a, engine::Vector2 b, engine::Vector2 c);
bool PntIsInsideConvexPolygon(engine::Vector2 point, std::span<const engine::Vector2> corners);

// Whether a stroke is straight: seen from its first point, all others lie within 10 degrees of one direction.
bool IsASegment(std::span<const engine::Vector2> points);
// The mean; the origin for no points.
engine::Vector2 GetAverage(std::span<const engine::Vector2> points);

}  // namespace gui::Shapes
