#include "engine/graphics/paint/Raster.h"

#include <functional>
#include <numeric>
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

InkMap::InkMap(const Image& image) {
    const int columns = (image.Width() + kReach - 1) / kReach;
    const int rows = (image.Height() + kReach - 1) / kReach;
    m_Columns = static_cast<std::size_t>(columns);
    m_IsNearInk.resize(m_Columns * static_cast<std::size_t>(rows));

    const auto hasInk = [&](const PixelBox& square) {
        for (int y = square.top; y < square.bottom; ++y) {
            if (std::reduce(image.Row(y) + square.left, image.Row(y) + square.right, 0U, std::bit_or{})) return true;
        }
        return false;
    };
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            const PixelBox square{column * kReach, row * kReach, (column + 1) * kReach, (row + 1) * kReach};
            if (!hasInk(square.Intersection(PixelBox::Of(image)))) continue;
            const auto around = PixelBox{column - 1, row - 1, column + 2, row + 2}.Intersection({0, 0, columns, rows});
            for (int y = around.top; y < around.bottom; ++y) {
                std::fill_n(m_IsNearInk.begin() + y * columns + around.left, around.Width(), true);
            }
        }
    }
}

Raster::Raster(std::shared_ptr<const Image> premultiplied, bool isOpaque)
    : m_Pixels(std::move(premultiplied)), m_IsOpaque(isOpaque) {
    // What turns all the time is a glow or a spark. To map a whole screen would hold up the frame that takes it.
    constexpr int kLargestToMap = 768 * 768;
    if (!isOpaque && Width() * Height() <= kLargestToMap) m_Ink = InkMap(*m_Pixels);
}

Raster::Raster(Image straightAlpha) {
    Image pixels = straightAlpha.IsEmpty() ? Image(1, 1) : std::move(straightAlpha);
    for (std::uint32_t& value : pixels.Pixels()) {
        if (value >= pixel::kOpaque) continue;
        m_IsOpaque = false;
        value = pixel::Premultiply(value);
    }
    m_Pixels = std::make_shared<const Image>(std::move(pixels));
}

}  // namespace engine
