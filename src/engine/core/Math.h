#pragma once

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

namespace engine {

inline constexpr float kPi = std::numbers::pi_v<float>;
inline constexpr float kDegToRad = kPi / 180;
inline constexpr float kRadToDeg = 180 / kPi;
inline constexpr float kInfinity = std::numeric_limits<float>::infinity();

// Unlike std::clamp, this allows crossed limits: the lower one is tested first.
constexpr float Clamp(float value, float low, float high) {
    return value < low ? low : value > high ? high : value;
}

constexpr float Clamp01(float value) {
    return Clamp(value, 0, 1);
}

// Goes on beyond both ends. Serves numbers, vectors and colours.
template <class T>
constexpr T LerpUnclamped(T from, T to, float t) {
    return from + (to - from) * t;
}

// Stops at both ends.
constexpr float Lerp(float from, float to, float t) {
    return LerpUnclamped(from, to, Clamp01(t));
}

// Wraps into [0, length), negative values too.
inline float Repeat(float value, float length) {
    return value - std::floor(value / length) * length;
}

// The quotient, or `fallback` when there is nothing to divide by.
constexpr float DivideOr(float dividend, float divisor, float fallback) {
    return divisor == 0 ? fallback : dividend / divisor;
}

// Towards zero. Unlike a cast it is defined for everything: it stops at the limits, and not-a-number gives 0.
inline int TruncateToInt(double value) {
    using Limits = std::numeric_limits<int>;
    return std::isnan(value) ? 0 : static_cast<int>(std::clamp<double>(value, Limits::min(), Limits::max()));
}

// To the nearest whole number, a half to the even one.
inline float Round(float value) {
    return std::nearbyint(value);
}

inline int RoundToInt(double value) {
    return TruncateToInt(std::nearbyint(value));
}

inline int FloorToInt(double value) {
    return TruncateToInt(std::floor(value));
}

inline int CeilToInt(double value) {
    return TruncateToInt(std::ceil(value));
}

}  // namespace engine
