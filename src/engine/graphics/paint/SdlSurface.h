#pragma once

#include <SDL.h>

#include <memory>

#include "engine/graphics/Image.h"

// Between SDL's surfaces and our images.
namespace engine {

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using SdlSurface = std::unique_ptr<SDL_Surface, FreeSurface>;

// A copy; empty for no surface.
Image ToImage(const SdlSurface& surface);
// Looks at the image's own pixels, for reading.
SdlSurface SurfaceOf(const Image& image);
// The same, but takes them all for opaque.
SdlSurface OpaqueSurfaceOf(const Image& image);

}  // namespace engine
