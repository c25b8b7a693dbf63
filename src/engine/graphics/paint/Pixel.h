#pragma once

#include <algorithm>
#include <cstdint>

#include "engine/core/Color.h"

// Arithmetic on 0xAARRGGBB. The painter works with premultiplied alpha, so that smoothing leaves no dark rims.
namespace engine::pixel {

inline constexpr std::uint32_t kOpaque = 0xff000000;
inline constexpr std::uint32_t kEveryOtherChannel = 0x00ff00ff;

constexpr std::uint32_t Alpha(std::uint32_t pixel) {
    return pixel >> 24;
}

constexpr std::uint32_t ToByte(float fraction) {
    return fraction > 0 ? static_cast<std::uint32_t>(std::min(fraction, 1.0f) * 255 + 0.5f) : 0;
}

constexpr std::uint32_t Pack(Color color) {
    return ToByte(color.a) << 24 | ToByte(color.r) << 16 | ToByte(color.g) << 8 | ToByte(color.b);
}

constexpr Color Unpack(std::uint32_t pixel) {
    return Color::FromHex(pixel).WithAlpha(static_cast<float>(Alpha(pixel)) / 255);
}

// All four channels times factor / 255, two at a time.
constexpr std::uint32_t Fade(std::uint32_t pixel, std::uint32_t factor) {
    const std::uint32_t low = (pixel & kEveryOtherChannel) * factor + 0x00800080;
    const std::uint32_t high = (pixel >> 8 & kEveryOtherChannel) * factor + 0x00800080;
    return ((low + (low >> 8 & kEveryOtherChannel)) >> 8 & kEveryOtherChannel) |
           ((high + (high >> 8 & kEveryOtherChannel)) & ~kEveryOtherChannel);
}

// From `from` at weight 0 to `to` at weight 256.
constexpr std::uint32_t Mix(std::uint32_t from, std::uint32_t to, std::uint32_t weight) {
    const std::uint32_t rest = 256 - weight;
    const std::uint32_t low = (from & kEveryOtherChannel) * rest + (to & kEveryOtherChannel) * weight;
    const std::uint32_t high = (from >> 8 & kEveryOtherChannel) * rest + (to >> 8 & kEveryOtherChannel) * weight;
    return (low >> 8 & kEveryOtherChannel) | (high & ~kEveryOtherChannel);
}

// Makes a pixel of what `combine` answers for each channel of two others.
template <class Combine>
constexpr std::uint32_t ByChannel(std::uint32_t a, std::uint32_t b, Combine combine) {
    const auto channel = [&](int shift) { return combine(a >> shift & 0xff, b >> shift & 0xff) << shift; };
    return channel(24) | channel(16) | channel(8) | channel(0);
}

constexpr std::uint32_t Multiply(std::uint32_t a, std::uint32_t b) {
    return ByChannel(a, b, [](std::uint32_t x, std::uint32_t y) { return (x * y + 127) / 255; });
}

constexpr std::uint32_t Premultiply(std::uint32_t pixel) {
    return pixel >= kOpaque ? pixel : Fade(pixel | kOpaque, Alpha(pixel));
}

constexpr std::uint32_t Unpremultiply(std::uint32_t pixel) {
    const std::uint32_t alpha = Alpha(pixel);
    if (alpha == 0 || alpha == 255) return pixel;
    const auto divide = [alpha](std::uint32_t channel, std::uint32_t) { return std::min(channel * 255 / alpha, 255U); };
    return (ByChannel(pixel, 0, divide) & ~kOpaque) | alpha << 24;
}

}  // namespace engine::pixel
