#include "engine/graphics/paint/SdlSurface.h"

namespace engine {
namespace {

constexpr int kBytesPerPixel = 4;

SdlSurface View(const Image& image, SDL_PixelFormatEnum format) {
    return SdlSurface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint32_t*>(image.Row(0)), image.Width(),
                                                         image.Height(), kBytesPerPixel * 8,
                                                         image.Width() * kBytesPerPixel, format));
}

}  // namespace

Image ToImage(const SdlSurface& surface) {
    if (!surface) return {};
    const SdlSurface converted(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_ARGB8888, 0));
    if (!converted) return {};
    Image image(converted->w, converted->h);
    SDL_ConvertPixels(converted->w, converted->h, SDL_PIXELFORMAT_ARGB8888, converted->pixels, converted->pitch,
                      SDL_PIXELFORMAT_ARGB8888, image.Row(0), image.Width() * kBytesPerPixel);
    return image;
}

SdlSurface SurfaceOf(const Image& image) {
    return View(image, SDL_PIXELFORMAT_ARGB8888);
}

SdlSurface OpaqueSurfaceOf(const Image& image) {
    return View(image, SDL_PIXELFORMAT_RGB888);
}

}  // namespace engine
