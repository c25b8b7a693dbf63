#include "gui/math/GeometryUtility.h"

#include <algorithm>
#include <cmath>

namespace gui {

using namespace engine;

namespace {

float Heading(Vector2 direction) {
    return std::atan2(direction.y, direction.x);
}

// The heading of a path at `point`: along the chord at a gentle bend, along the bisector at a sharp one.
float HeadingBetween(Vector2 before, Vector2 point, Vector2 after) {
    constexpr float kCosineOfRightAngle = -4.371139e-8f;
    const float back = Heading(before - point);
    const float forth = Heading(after - point);
    return std::cos(forth - back) <= kCosineOfRightAngle ? Heading(after - before) : (back + forth) / 2;
}

// The heading at one end of a path: that of the outer leg, pushed a little away from the bend that follows.
float HeadingAtEnd(Vector2 end, Vector2 next, Vector2 afterNext) {
    return (9 * Heading(next - end) - Heading(afterNext - end)) / 8;
}

// Appends one cubic piece, without its last point.
void AppendPiece(std::vector<Vector2>& path, Vector2 from, float fromHeading, Vector2 to, float toHeading,
                 float spacing) {
    const Vector2 chord = to - from;
    const Vector2 across{-chord.y, chord.x};
    const float startSlope = std::tan(fromHeading - Heading(chord));
    const float endSlope = std::tan(toHeading - Heading(chord));
    const int steps = 1 + (spacing > 0 ? static_cast<int>(std::ceil(chord.Magnitude() / spacing)) : 0);
    for (int step = 0; step < steps; ++step) {
        const float s = static_cast<float>(step) / static_cast<float>(steps);
        const float bulge = s * (startSlope - s * (2 * startSlope + endSlope - s * (startSlope + endSlope)));
        path.push_back(from + chord * s + across * bulge);
    }
}

}  // namespace

bool GeometryUtility::RectContainsPnt(const Rect& rect, Vector2 point, float margin) {
    return ExpandRect(rect, margin).Contains(point);
}

float GeometryUtility::DistToRect(const Rect& rect, Vector2 point) {
    return std::max({0.0f, rect.x - point.x, point.x - rect.XMax(), rect.y - point.y, point.y - rect.YMax()});
}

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
    if (points.empty()) return {};

    const std::size_t last = points.size() - 1;
    const auto headingAt = [&](std::size_t i) {
        if (last == 1) return Heading(points[1] - points[0]);
        if (i == 0) return HeadingAtEnd(points[0], points[1], points[2]);
        if (i == last) return HeadingAtEnd(points[last], points[last - 1], points[last - 2]);
        return HeadingBetween(points[i - 1], points[i], points[i + 1]);
    };

    std::vector<Vector2> path;
    for (std::size_t i = 0; i < last; ++i) {
        // The first piece arrives along the chord, however sharp the bend that follows it.
        const float arrival = i == 0 && last > 1 ? Heading(points[2] - points[0]) : headingAt(i + 1);
        AppendPiece(path, points[i], headingAt(i), points[i + 1], arrival, spacing);
    }
    path.push_back(points[last]);
    return path;
}

}  // namespace gui
