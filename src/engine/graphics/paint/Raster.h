#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/graphics/Image.h"

namespace engine {

struct RasterSize {
    int width = 1;
    int height = 1;

    // At least one pixel.
    static RasterSize Nearest(Vector2 size);
    // For sizes that a raster or a screen can have.
    int Area() const { return width * height; }
    bool operator==(const RasterSize&) const = default;
};

// Whole pixels from (left, top) up to, but without, (right, bottom).
struct PixelBox {
    int left = 0;
    int top = 0;
    int right = 0;
    int bottom = 0;

    // Every pixel that the rectangle touches.
    static PixelBox Covering(const Rect& rect);
    // Each edge at the nearest pixel border.
    static PixelBox Nearest(const Rect& rect);
    static PixelBox Of(const Image& image) { return {0, 0, image.Width(), image.Height()}; }

    int Width() const { return right - left; }
    int Height() const { return bottom - top; }
    std::int64_t Area() const { return std::int64_t{Width()} * Height(); }
    bool IsEmpty() const { return right <= left || bottom <= top; }
    Rect ToRect() const;
    PixelBox Intersection(const PixelBox& other) const {
        return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
                std::min(bottom, other.bottom)};
    }
    // The smallest box around both.
    PixelBox Hull(const PixelBox& other) const {
        return {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
                std::max(bottom, other.bottom)};
    }
    bool operator==(const PixelBox&) const = default;
};

// Roughly where an image is clear, so that those parts of it need not be read.
// It may take what is clear for ink, never the other way round. Left empty, it knows of nothing clear.
class InkMap {
public:
    static constexpr int kReach = 8;

    InkMap() = default;
    explicit InkMap(const Image& image);

    bool IsEmpty() const { return m_IsNearInk.empty(); }
    // Whether all is clear within reach of this pixel of the image. Not for an empty map.
    bool IsClearAround(std::int64_t x, std::int64_t y) const {
        return !m_IsNearInk[static_cast<std::size_t>(y) / kReach * m_Columns + static_cast<std::size_t>(x) / kReach];
    }

private:
    std::size_t m_Columns = 0;
    std::vector<std::uint8_t> m_IsNearInk;  // For each square whose side is the reach.
};

// A picture or a text made ready for painting at one size.
// Its pixels have premultiplied alpha, and it knows whether it hides all that lies behind it.
// It never changes.
class Raster {
public:
    explicit Raster(Image straightAlpha);
    Raster(std::shared_ptr<const Image> premultiplied, bool isOpaque);

    const Image& Pixels() const { return *m_Pixels; }
    int Width() const { return m_Pixels->Width(); }
    int Height() const { return m_Pixels->Height(); }
    bool IsOpaque() const { return m_IsOpaque; }
    const InkMap& Ink() const { return m_Ink; }

private:
    std::shared_ptr<const Image> m_Pixels;
    bool m_IsOpaque = true;
    InkMap m_Ink;
};

}  // namespace engine
