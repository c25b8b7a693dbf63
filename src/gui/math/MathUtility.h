#pragma once

#include <algorithm>

#include "engine/core/Geometry.h"

// Small sums by name. They are for tools to come; nothing in the program uses them.
namespace gui::MathUtility {

constexpr engine::Vector2 PosFromRect(const engine::Rect& rect) {
    return rect.Position();
}

constexpr float AsPercent(float value) {
    return engine::Clamp01(value);
}

// Of crossed limits, the upper one holds.
template <class Number>
constexpr Number Within(Number value, Number least, Number most) {
    return std::min(std::max(value, least), most);
}

}  // namespace gui::MathUtility
