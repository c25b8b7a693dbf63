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

struct Neighbours {
    int first;
    int second;
    std::uint32_t weight;
};

Neighbours NeighboursAt(float fraction, int count) {
    const int place = TruncateToInt(Clamp01(Repeat(fraction, 1)) * static_cast<float>(count) * 256) - 128;
    return {std::max(place >> 8, 0), std::min((place >> 8) + 1, count - 1), static_cast<std::uint32_t>(place & 0xff)};
}

}  // namespace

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

std::uint32_t Raster::Sample(Vector2 place) const {
    const Neighbours x = NeighboursAt(place.x, Width());
    const Neighbours y = NeighboursAt(place.y, Height());
    const std::uint32_t* upper = m_Pixels.Row(y.first);
    const std::uint32_t* lower = m_Pixels.Row(y.second);
    return pixel::Mix(pixel::Mix(upper[x.first], upper[x.second], x.weight),
                      pixel::Mix(lower[x.first], lower[x.second], x.weight), y.weight);
}

}  // namespace engine
