/*
 * Answers questions about points, segments, angles and polygons from the signs and sizes of dot
 * and cross products. The polygon test is built on the triangle test, and that one and the segment
 * distance both lean on the band test. Nothing is kept between calls.
 */
#include "gui/math/Shapes.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace gui {

using namespace engine;

float Shapes::DistPntLine(Vector2 point, Vector2 a, Vector2 b) {
    constexpr float kShortest = 1e-5f;
    const float length = Distance(a, b);
    // The product is the area of a parallelogram on a-b, so dividing by the base leaves its
    // height. For a (0,0), b (4,0) and point (1,3) that is 12 / 4 = 3. Ends closer than 1e-5 would
    // make the division blow up.
    return length < kShortest ? Distance(point, a) : std::abs(VectorProduct(b - a, point - a)) / length;
}

float Shapes::DistPntSegment(Vector2 point, Vector2 a, Vector2 b) {
    return PntIsInsideSegmentSector(point, a, b) ? DistPntLine(point, a, b)
                                                 : std::min(Distance(point, a), Distance(point, b));
}

bool Shapes::PntIsInsideSegmentSector(Vector2 point, Vector2 a, Vector2 b) {
    return Dot(point - b, a - b) >= 0 && Dot(point - a, b - a) >= 0;
}

bool Shapes::PntIsInsideAngle(Vector2 point, Vector2 summit, Vector2 a, Vector2 b) {
    const Vector2 towards = point - summit;
    return Dot(towards, (a + b) / 2 - summit) >= 0 &&
           (VectorProduct(towards, a - summit) >= 0) == (VectorProduct(b - summit, towards) >= 0);
}

bool Shapes::PntIsInsideTriangle(Vector2 point, Vector2 a, Vector2 b, Vector2 c) {
    const auto sideOf = [point](Vector2 from, Vector2 to) { return VectorProduct(point - from, to - from); };
    const float side = sideOf(a, b);
    // A zero side would let both products pass anywhere on the endless line through a and b, so
    // the band decides there.
    return side == 0 ? PntIsInsideSegmentSector(point, a, b) : side * sideOf(c, a) >= 0 && side * sideOf(b, c) >= 0;
}

bool Shapes::PntIsInsideConvexPolygon(Vector2 point, std::span<const Vector2> corners) {
    // A fan of triangles from the first corner: five corners give three. Fewer than three corners
    // give none, and so false.
    for (std::size_t i = 1; i + 1 < corners.size(); ++i) {
        if (PntIsInsideTriangle(point, corners[0], corners[i], corners[i + 1])) return true;
    }
    return false;
}

bool Shapes::IsASegment(std::span<const Vector2> points) {
    const float leastCosine = std::cos(10 * kDegToRad);
    Vector2 direction;
    for (const Vector2 point : points) {
        const Vector2 towards = (point - points.front()).Normalized();
        // The first point away from the start sets the direction that later ones are held against.
        if (direction == Vector2{}) direction = towards;
        if (towards != Vector2{} && Dot(direction, towards) < leastCosine) return false;
    }
    return true;
}

Vector2 Shapes::GetAverage(std::span<const Vector2> points) {
    if (points.empty()) return {};
    return std::accumulate(points.begin(), points.end(), Vector2{}) / static_cast<float>(points.size());
}

}  // namespace gui
