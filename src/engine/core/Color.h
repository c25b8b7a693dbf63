#pragma once

#include <cstdint>

#include "engine/core/Math.h"

namespace engine {

// Red, green, blue and opacity, each from 0 to 1.
// Left alone it is opaque white: the tint that changes nothing.
struct Color {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    static constexpr Color White() { return {1, 1, 1, 1}; }
    static constexpr Color Black() { return {0, 0, 0, 1}; }
    static constexpr Color Clear() { return {0, 0, 0, 0}; }
    static constexpr Color Gray(float level, float alpha = 1) { return {level, level, level, alpha}; }
    // From 0xRRGGBB, as the art's palette names its colours.
    static constexpr Color FromHex(std::uint32_t rgb) {
        return {(rgb >> 16 & 0xff) / 255.0f, (rgb >> 8 & 0xff) / 255.0f, (rgb & 0xff) / 255.0f, 1};
    }

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

    constexpr bool operator==(const Color&) const = default;
    constexpr Color operator+(Color other) const { return {r + other.r, g + other.g, b + other.b, a + other.a}; }
    constexpr Color operator-(Color other) const { return {r - other.r, g - other.g, b - other.b, a - other.a}; }
    constexpr Color operator*(Color other) const { return {r * other.r, g * other.g, b * other.b, a * other.a}; }
    constexpr Color operator*(float factor) const { return {r * factor, g * factor, b * factor, a * factor}; }
};

constexpr Color Lerp(Color from, Color to, float t) {
    return LerpUnclamped(from, to, Clamp01(t));
}

}  // namespace engine
