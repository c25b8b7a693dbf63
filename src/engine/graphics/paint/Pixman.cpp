#include "engine/graphics/paint/Pixman.h"

namespace engine::pixman {
namespace {

pixman_fixed_t ToFixed(float value) {
    return RoundToInt(static_cast<double>(value) * pixman_fixed_1);
}

}  // namespace

View ViewOf(const Image& image, const PixelBox& part, Opacity opacity) {
    // The library has one type for what it reads and what it writes.
    auto* first = const_cast<std::uint32_t*>(image.Row(part.top) + part.left);
    return View(pixman_image_create_bits(opacity == Opacity::Opaque ? PIXMAN_x8r8g8b8 : PIXMAN_a8r8g8b8, part.Width(),
                                         part.Height(), first, image.Width() * static_cast<int>(sizeof *first)));
}

View Solid(std::uint32_t color) {
    const auto channel = [color](int shift) { return static_cast<std::uint16_t>((color >> shift & 0xff) * 0x101); };
    const pixman_color_t wide{channel(16), channel(8), channel(0), channel(24)};
    return View(pixman_image_create_solid_fill(&wide));
}

void SetSampling(const View& view, const Transform2D& toSource, pixman_repeat_t outside) {
    const auto& [xAxis, yAxis, origin] = toSource;
    const pixman_transform_t matrix{{{ToFixed(xAxis.x), ToFixed(yAxis.x), ToFixed(origin.x)},
                                     {ToFixed(xAxis.y), ToFixed(yAxis.y), ToFixed(origin.y)},
                                     {0, 0, pixman_fixed_1}}};
    pixman_image_set_transform(view.get(), &matrix);
    pixman_image_set_filter(view.get(), PIXMAN_FILTER_BILINEAR, nullptr, 0);
    pixman_image_set_repeat(view.get(), outside);
}

}  // namespace engine::pixman
