#pragma once

#include <cmath>
#include <iosfwd>

#include "engine/core/Math.h"

namespace engine {

// A point, a size or a movement in the plane.
struct Vector2 {
    float x = 0;
    float y = 0;

    constexpr float SqrMagnitude() const { return x * x + y * y; }
    float Magnitude() const { return std::sqrt(SqrMagnitude()); }
    // Of length 1, or zero when too short to have a direction.
    Vector2 Normalized() const {
        const float length = Magnitude();
        return length > 1e-5f ? *this / length : Vector2{};
    }

    constexpr bool operator==(const Vector2&) const = default;
    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2 operator+(Vector2 other) const { return {x + other.x, y + other.y}; }
    constexpr Vector2 operator-(Vector2 other) const { return {x - other.x, y - other.y}; }
    constexpr Vector2 operator*(float factor) const { return {x * factor, y * factor}; }
    constexpr Vector2 operator/(float divisor) const { return {x / divisor, y / divisor}; }
    constexpr Vector2& operator+=(Vector2 other) { return *this = *this + other; }
    constexpr Vector2& operator-=(Vector2 other) { return *this = *this - other; }
    constexpr Vector2& operator*=(float factor) { return *this = *this * factor; }
    constexpr Vector2& operator/=(float divisor) { return *this = *this / divisor; }
    friend constexpr Vector2 operator*(float factor, Vector2 vector) { return vector * factor; }
};

// Axis by axis, as a zoom acts on a size.
constexpr Vector2 Scale(Vector2 a, Vector2 b) {
    return {a.x * b.x, a.y * b.y};
}

constexpr float Dot(Vector2 a, Vector2 b) {
    return a.x * b.x + a.y * b.y;
}

inline float Distance(Vector2 a, Vector2 b) {
    return (a - b).Magnitude();
}

constexpr Vector2 Lerp(Vector2 from, Vector2 to, float t) {
    return LerpUnclamped(from, to, Clamp01(t));
}

// A place in a scene. The world is flat: z only orders what is drawn.
struct Vector3 {
    float x = 0;
    float y = 0;
    float z = 0;

    constexpr Vector2 XY() const { return {x, y}; }

    constexpr bool operator==(const Vector3&) const = default;
    constexpr Vector3 operator+(Vector3 other) const { return {x + other.x, y + other.y, z + other.z}; }
    constexpr Vector3 operator-(Vector3 other) const { return {x - other.x, y - other.y, z - other.z}; }
    constexpr Vector3 operator*(float factor) const { return {x * factor, y * factor, z * factor}; }
};

// An upright rectangle, given by its corner with the smallest coordinates: the top left one where y runs down.
struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    static constexpr Rect At(Vector2 corner, Vector2 size) { return {corner.x, corner.y, size.x, size.y}; }
    static constexpr Rect Around(Vector2 center, Vector2 size) { return At(center - size / 2, size); }
    static constexpr Rect Between(Vector2 min, Vector2 max) { return At(min, max - min); }

    constexpr Vector2 Position() const { return {x, y}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr Vector2 Center() const { return Position() + Size() / 2; }
    constexpr float XMax() const { return x + width; }
    constexpr float YMax() const { return y + height; }
    // The near edges belong to the rectangle, the far ones don't.
    constexpr bool Contains(Vector2 point) const {
        return point.x >= x && point.x < XMax() && point.y >= y && point.y < YMax();
    }
    constexpr bool Overlaps(const Rect& other) const {
        return other.XMax() > x && other.x < XMax() && other.YMax() > y && other.y < YMax();
    }
    constexpr Rect Moved(Vector2 offset) const { return At(Position() + offset, Size()); }
    // Larger by `margin` on every side.
    constexpr Rect Grown(float margin) const {
        return {x - margin, y - margin, width + 2 * margin, height + 2 * margin};
    }
    constexpr bool operator==(const Rect&) const = default;

    constexpr void SetPosition(Vector2 corner) { *this = At(corner, Size()); }
    constexpr void SetSize(Vector2 size) { *this = At(Position(), size); }
    constexpr void SetCenter(Vector2 center) { *this = Around(center, Size()); }
};

std::ostream& operator<<(std::ostream& out, Vector2 vector);
std::ostream& operator<<(std::ostream& out, Vector3 vector);
std::ostream& operator<<(std::ostream& out, const Rect& rect);

}  // namespace engine
