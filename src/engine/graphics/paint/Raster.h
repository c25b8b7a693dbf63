#pragma once

#include <algorithm>
#include <cstddef>

#include "engine/core/Geometry.h"
#include "engine/graphics/Image.h"

namespace engine {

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

// A picture or a text made ready for painting at one size.
// Its pixels have premultiplied alpha, and it knows whether it hides all that lies behind it.
// It never changes.
class Raster {
public:
    explicit Raster(Image straightAlpha);

    const Image& Pixels() const { return m_Pixels; }
    int Width() const { return m_Pixels.Width(); }
    int Height() const { return m_Pixels.Height(); }
    bool IsOpaque() const { return m_IsOpaque; }
    std::size_t Bytes() const { return m_Pixels.Pixels().size_bytes(); }
    // The blend of the four pixels around a place given in fractions, v from the top. The picture repeats.
    std::uint32_t Sample(Vector2 place) const;

private:
    Image m_Pixels;
    bool m_IsOpaque = true;
};

}  // namespace engine
