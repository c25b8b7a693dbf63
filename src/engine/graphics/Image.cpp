#include "engine/graphics/Image.h"

#include <sys/mman.h>

#include <algorithm>
#include <memory>

#include "engine/graphics/paint/Pixel.h"
#include "engine/graphics/paint/Pixman.h"

namespace engine {
namespace {

Image Stretched(const Image& premultiplied, int width, int height) {
    Image result(width, height);
    const Vector2 step{static_cast<float>(premultiplied.Width()) / static_cast<float>(width),
                       static_cast<float>(premultiplied.Height()) / static_cast<float>(height)};
    const pixman::View from = pixman::ViewOf(premultiplied, PixelBox::Of(premultiplied));
    pixman::SetSampling(from, Transform2D::Scaling(step, {}), PIXMAN_REPEAT_PAD);
    pixman_image_composite32(PIXMAN_OP_SRC, from.get(), nullptr, pixman::ViewOf(result, PixelBox::Of(result)).get(), 0,
                             0, 0, 0, 0, 0, width, height);
    return result;
}

// A screen of pixels is two thousand small pages, and to touch each for the first time takes longer than a frame.
void AskForLargePages(void* memory, std::size_t bytes) {
    constexpr std::size_t kLargePage = std::size_t{2} << 20;
    if (std::align(kLargePage, kLargePage, memory, bytes)) madvise(memory, bytes - bytes % kLargePage, MADV_HUGEPAGE);
}

}  // namespace

Image::Image(int width, int height) : m_Width(std::max(width, 0)), m_Height(std::max(height, 0)) {
    const std::size_t count = static_cast<std::size_t>(m_Width) * static_cast<std::size_t>(m_Height);
    m_Pixels.reserve(count);
    AskForLargePages(m_Pixels.data(), count * sizeof(std::uint32_t));
    m_Pixels.resize(count);
}

Color Image::GetPixel(int x, int y) const {
    return x >= 0 && x < m_Width && y >= 0 && y < m_Height ? pixel::Unpack(Row(y)[x]) : Color::Clear();
}

void Image::SetPixel(int x, int y, Color color) {
    if (x >= 0 && x < m_Width && y >= 0 && y < m_Height) Row(y)[x] = pixel::Pack(color);
}

Image Image::Resized(int width, int height) const {
    if (IsEmpty() || width <= 0 || height <= 0) return {width, height};
    if (width == m_Width && height == m_Height) return *this;

    Image result = *this;
    std::ranges::transform(result.m_Pixels, result.m_Pixels.begin(), pixel::Premultiply);
    // One step looks at two pixels each way, so shrinking by more than half would pass some over.
    while (result.m_Width != width || result.m_Height != height) {
        result = Stretched(result, std::max(width, result.m_Width / 2), std::max(height, result.m_Height / 2));
    }
    std::ranges::transform(result.m_Pixels, result.m_Pixels.begin(), pixel::Unpremultiply);
    return result;
}

}  // namespace engine
