#pragma once

#include <pixman.h>

#include <cstdint>
#include <memory>

#include "engine/graphics/Transform2D.h"
#include "engine/graphics/paint/Raster.h"

// The few things we ask of pixman, the library that blends, scales and turns pixels with vector instructions.
namespace engine::pixman {

struct Release {
    void operator()(pixman_image_t* image) const { pixman_image_unref(image); }
};
using View = std::unique_ptr<pixman_image_t, Release>;

enum class Opacity { Translucent, Opaque };

// Looks at a part of the image's own pixels; copies nothing.
View ViewOf(const Image& image, const PixelBox& part, Opacity opacity = Opacity::Translucent);
// One premultiplied colour without end.
View Solid(std::uint32_t color);
// Makes the view be read smoothly at `toSource` of each pixel asked for.
void SetSampling(const View& view, const Transform2D& toSource, pixman_repeat_t outside);

}  // namespace engine::pixman
