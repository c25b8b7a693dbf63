#pragma once

#include <memory>
#include <string_view>

#include "engine/graphics/Image.h"

namespace engine {

// Where the pixels of a texture come from: the text of an SVG file, or a bitmap.
// It knows its nominal size at once and makes pixels only when asked.
// It keeps none of the pixels it makes.
class PictureSource {
public:
    // None when the bytes are no picture.
    static std::unique_ptr<PictureSource> FromBytes(std::string_view bytes);
    static std::unique_ptr<PictureSource> FromPixels(Image pixels);

    virtual ~PictureSource() = default;

    virtual int Width() const = 0;
    virtual int Height() const = 0;
    // Stretched to exactly this size.
    virtual Image Render(int width, int height) const = 0;
};

}  // namespace engine
