#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/core/Color.h"

namespace engine {

// Whether the colours of a pixel are already multiplied by its alpha, as those of a film are for the painter.
enum class AlphaKind { Straight, Premultiplied };

// Pixels in main memory, row by row from the top left.
// A pixel is 0xAARRGGBB with straight (not premultiplied) alpha.
// A new image is transparent.
class Image {
public:
    Image() = default;
    Image(int width, int height);

    int Width() const { return m_Width; }
    int Height() const { return m_Height; }
    // Outside the image all is transparent, and nothing can be set.
    Color GetPixel(int x, int y) const;
    std::span<const std::uint32_t> Pixels() const { return m_Pixels; }
    const std::uint32_t* Row(int y) const { return m_Pixels.data() + static_cast<std::ptrdiff_t>(y) * m_Width; }
    bool IsEmpty() const { return m_Pixels.empty(); }
    // At another size, smoothly.
    Image Resized(int width, int height) const;
    bool operator==(const Image&) const = default;

    void SetPixel(int x, int y, Color color);
    std::span<std::uint32_t> Pixels() { return m_Pixels; }
    std::uint32_t* Row(int y) { return m_Pixels.data() + static_cast<std::ptrdiff_t>(y) * m_Width; }

private:
    int m_Width = 0;
    int m_Height = 0;
    std::vector<std::uint32_t> m_Pixels;
};

}  // namespace engine
