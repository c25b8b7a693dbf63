/*
 * Compares points and rectangles coordinate by coordinate, within a tolerance that itself still
 * passes.
 */
#pragma once

#include <cmath>

#include "engine/core/Geometry.h"

// Compares places that were reckoned in floats.
namespace test {

inline bool IsNear(engine::Vector2 actual, engine::Vector2 expected, float tolerance = 0.01f) {
    return std::abs(actual.x - expected.x) <= tolerance && std::abs(actual.y - expected.y) <= tolerance;
}

// Position and size are judged apart, so a right edge may be off by 0.02 at the default tolerance.
inline bool IsNear(const engine::Rect& actual, const engine::Rect& expected, float tolerance = 0.01f) {
    return IsNear(actual.Position(), expected.Position(), tolerance) &&
           IsNear(actual.Size(), expected.Size(), tolerance);
}

}  // namespace test
