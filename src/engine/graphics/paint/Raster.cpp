#include "engine/graphics/paint/Raster.h"

#include <utility>

#include "engine/graphics/paint/Pixel.h"

namespace engine {
namespace {

// Far off any screen, yet small enough that sums and products of coordinates cannot overflow.
int Limited(int coordinate) {
    constexpr int kFarthest = 1 << 20;
    return std::clamp(coordinate, -kFarthest, kFarthest);
}

// Halves go up, never to the even side: what moves by whole pixels must keep its size.
int NearestBorder(float coordinate) {
    return Limited(FloorToInt(coordinate + 0.5f));
}

}  // namespace

RasterSize RasterSize::Nearest(Vector2 size) {
    constexpr int kLargest = 1 << 20;
    return {std::clamp(RoundToInt(size.x), 1, kLargest), std::clamp(RoundToInt(size.y), 1, kLargest)};
}

PixelBox PixelBox::Covering(const Rect& rect) {
    return {Limited(FloorToInt(rect.x)), Limited(FloorToInt(rect.y)), Limited(CeilToInt(rect.XMax())),
            Limited(CeilToInt(rect.YMax()))};
}

PixelBox PixelBox::Nearest(const Rect& rect) {
    return {NearestBorder(rect.x), NearestBorder(rect.y), NearestBorder(rect.XMax()), NearestBorder(rect.YMax())};
}

Rect PixelBox::ToRect() const {
    return {static_cast<float>(left), static_cast<float>(top), static_cast<float>(Width()),
            static_cast<float>(Height())};
}

Raster::Raster(Image straightAlpha) : m_Pixels(straightAlpha.IsEmpty() ? Image(1, 1) : std::move(straightAlpha)) {
    for (std::uint32_t& value : m_Pixels.Pixels()) {
        if (value >= pixel::kOpaque) continue;
        m_IsOpaque = false;
        value = pixel::Premultiply(value);
    }
}

}  // namespace engine
