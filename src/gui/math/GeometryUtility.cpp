/*
 * Holds rectangle arithmetic and a spline builder. The shorter `CreateSpline` derives the
 * directions at both ends and hands over to the one that takes them, which joins cubic pieces from
 * `AppendPiece` with directions from `CalcTangent` at the inner points. Directions matter only as
 * slopes against a chord, so their length has no effect.
 */
#include "gui/math/GeometryUtility.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace gui {

using namespace engine;

namespace {

float Heading(Vector2 direction) {
    return std::atan2(direction.y, direction.x);
}

Vector2 Direction(float heading) {
    return {std::cos(heading), std::sin(heading)};
}

// At one end of a path: along the outer leg, pushed a little away from the bend that follows.
Vector2 DirectionAtEnd(Vector2 end, Vector2 next, Vector2 afterNext) {
    // This is the outer heading plus an eighth of its difference from the other: with 0 and 45
    // degrees it gives -5.625.
    return Direction((9 * Heading(next - end) - Heading(afterNext - end)) / 8);
}

// Appends one cubic piece, without its last point.
void AppendPiece(std::vector<Vector2>& path, Vector2 from, Vector2 leaving, Vector2 to, Vector2 arriving,
                 float spacing) {
    const Vector2 chord = to - from;
    // As long as the chord itself, so `bulge` is a fraction of the chord's length.
    const Vector2 across{-chord.y, chord.x};
    const float startSlope = std::tan(Heading(leaving) - Heading(chord));
    const float endSlope = std::tan(Heading(arriving) - Heading(chord));
    // A chord of 10 with spacing 4 gives 1 + 3 = 4 steps of 2.5. Without a positive spacing only
    // the starting point is added.
    const int steps = 1 + (spacing > 0 ? static_cast<int>(std::ceil(chord.Magnitude() / spacing)) : 0);
    for (int step = 0; step < steps; ++step) {
        const float s = static_cast<float>(step) / static_cast<float>(steps);
        // This cubic is 0 at both ends, so the piece meets its points, and its slope there is
        // `startSlope` and `endSlope`. With slopes 1 and -1 it reaches 0.25 halfway.
        const float bulge = s * (startSlope - s * (2 * startSlope + endSlope - s * (startSlope + endSlope)));
        path.push_back(from + chord * s + across * bulge);
    }
}

}  // namespace

bool GeometryUtility::RectContainsPnt(const Rect& rect, Vector2 point, float margin) {
    return ExpandRect(rect, margin).Contains(point);
}

float GeometryUtility::DistToRect(const Rect& rect, Vector2 point) {
    // For a rectangle from (0, 0) to (10, 10) and the point (13, 14) the gaps are 3 and 4, so the
    // result is 4, not the straight distance 5.
    return std::max({0.0f, rect.x - point.x, point.x - rect.XMax(), rect.y - point.y, point.y - rect.YMax()});
}

// A rectangle of zero size still counts and stretches the result to its position.
Rect GeometryUtility::Union(const Rect& a, const Rect& b) {
    const float left = std::min(a.x, b.x);
    const float top = std::min(a.y, b.y);
    return {left, top, std::max(a.XMax(), b.XMax()) - left, std::max(a.YMax(), b.YMax()) - top};
}

Rect GeometryUtility::ZoomRect(const Rect& rect, float factor) {
    return ZoomRect(rect, factor, factor);
}

Rect GeometryUtility::ZoomRect(const Rect& rect, float widthFactor, float heightFactor) {
    const float width = rect.width * widthFactor;
    const float height = rect.height * heightFactor;
    // Half of the lost size goes to each side: {10, 20, 100, 40} at factor 0.5 becomes {35, 30,
    // 50, 20}.
    return {rect.x + (rect.width - width) / 2, rect.y + (rect.height - height) / 2, width, height};
}

Rect GeometryUtility::ExpandRect(const Rect& rect, float margin) {
    return rect.Grown(margin);
}

Rect GeometryUtility::SyncRectCenter(const Rect& rect, Vector2 center) {
    return Rect::Around(center, rect.Size());
}

Rect GeometryUtility::SyncRectCenter(const Rect& rect, const Rect& target) {
    return {target.x - std::abs(rect.width - target.width) / 2, target.y + std::abs(rect.height - target.height) / 2,
            rect.width, rect.height};
}

std::vector<Vector2> GeometryUtility::CreateSpline(std::span<const Vector2> points, float spacing) {
    if (points.size() < 2) return {points.begin(), points.end()};
    // Both directions equal the chord, so the slopes are 0 and the path is straight.
    if (points.size() == 2) return CreateSpline(points, points[1] - points[0], points[1] - points[0], spacing);
    const auto tail = points.last<3>();
    return CreateSpline(points, DirectionAtEnd(points[0], points[1], points[2]),
                        DirectionAtEnd(tail[2], tail[1], tail[0]), spacing);
}

std::vector<Vector2> GeometryUtility::CreateSpline(std::span<const Vector2> points, Vector2 leaving, Vector2 arriving,
                                                   float spacing) {
    if (points.empty()) return {};

    const std::size_t last = points.size() - 1;
    const auto directionAt = [&](std::size_t i) {
        return i == 0 ? leaving : i == last ? arriving : CalcTangent(points[i - 1], points[i], points[i + 1]);
    };

    std::vector<Vector2> path;
    for (std::size_t i = 0; i < last; ++i) {
        // The first piece arrives along the chord, however sharp the bend that follows it.
        const Vector2 arrival = i == 0 && last > 1 ? points[2] - points[0] : directionAt(i + 1);
        AppendPiece(path, points[i], directionAt(i), points[i + 1], arrival, spacing);
    }
    // Each piece leaves out its end because the next one begins there, so the final point is added
    // once here. A single point skips the loop and comes back alone.
    path.push_back(points[last]);
    return path;
}

std::vector<Vector2> GeometryUtility::CreateSpline(Vector2 from, Vector2 leaving, Vector2 to, Vector2 arriving,
                                                   float spacing) {
    return CreateSpline(std::array{from, to}, leaving, arriving, spacing);
}

Vector2 GeometryUtility::CalcTangent(Vector2 before, Vector2 point, Vector2 after) {
    constexpr float kCosineOfRightAngle = -4.371139e-8f;
    const float back = Heading(before - point);
    const float forth = Heading(after - point);
    // The angle is the one between the two legs: about 90 degrees or more is a gentle bend, and a
    // straight line has 180.
    return std::cos(forth - back) <= kCosineOfRightAngle ? after - before : Direction((back + forth) / 2);
}

}  // namespace gui
