#include "engine/graphics/Transform2D.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

Transform2D AboutPivot(Vector2 xAxis, Vector2 yAxis, Vector2 pivot) {
    return {xAxis, yAxis, pivot - (xAxis * pivot.x + yAxis * pivot.y)};
}

}  // namespace

Transform2D Transform2D::Translation(Vector2 offset) {
    return {.origin = offset};
}

Transform2D Transform2D::Rotation(float degrees, Vector2 pivot) {
    const float sine = std::sin(degrees * kDegToRad);
    const float cosine = std::cos(degrees * kDegToRad);
    return AboutPivot({cosine, sine}, {-sine, cosine}, pivot);
}

Transform2D Transform2D::Scaling(Vector2 scale, Vector2 pivot) {
    return AboutPivot({scale.x, 0}, {0, scale.y}, pivot);
}

Vector2 Transform2D::Apply(Vector2 point) const {
    return {origin.x + xAxis.x * point.x + yAxis.x * point.y, origin.y + xAxis.y * point.x + yAxis.y * point.y};
}

Rect Transform2D::Apply(const Rect& rect) const {
    const Vector2 across = xAxis * rect.width;
    const Vector2 down = yAxis * rect.height;
    const Vector2 corner = Apply(rect.Position());
    return {corner.x + std::min(across.x, 0.0f) + std::min(down.x, 0.0f),
            corner.y + std::min(across.y, 0.0f) + std::min(down.y, 0.0f), std::abs(across.x) + std::abs(down.x),
            std::abs(across.y) + std::abs(down.y)};
}

Transform2D Transform2D::Inverse() const {
    const float factor = DivideOr(1, xAxis.x * yAxis.y - xAxis.y * yAxis.x, 0);
    Transform2D inverse{Vector2{yAxis.y, -xAxis.y} * factor, Vector2{-yAxis.x, xAxis.x} * factor};
    inverse.origin = -inverse.Apply(origin);
    return inverse;
}

bool Transform2D::IsUpright() const {
    // Turning and turning back leaves a rounding error, which must not cost the sharp way of drawing.
    constexpr float kTolerance = 1e-5f;
    return std::abs(xAxis.y) <= kTolerance * std::abs(xAxis.x) && std::abs(yAxis.x) <= kTolerance * std::abs(yAxis.y);
}

Transform2D Transform2D::operator*(const Transform2D& inner) const {
    return {xAxis * inner.xAxis.x + yAxis * inner.xAxis.y, xAxis * inner.yAxis.x + yAxis * inner.yAxis.y,
            Apply(inner.origin)};
}

}  // namespace engine
