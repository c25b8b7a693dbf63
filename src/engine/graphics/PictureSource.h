#pragma once

#include <memory>
#include <string_view>

#include "engine/graphics/Image.h"

namespace engine {

// Where the pixels of a texture come from: the text of an SVG file, or a bitmap.
// It knows its nominal size at once and makes pixels only when asked.
// It keeps none of the pixels it makes and never changes, so any threads may use it at once.
class PictureSource {
public:
    // None when the bytes are no picture.
    static std::unique_ptr<PictureSource> FromBytes(std::string_view bytes);
    static std::unique_ptr<PictureSource> FromPixels(Image pixels, AlphaKind alpha = AlphaKind::Straight);

    virtual ~PictureSource() = default;

    virtual int Width() const = 0;
    virtual int Height() const = 0;
    // Whether its cost follows the pixels that are asked for, so that it pays to ask for fewer, or for some rows.
    virtual bool IsVectorArt() const = 0;
    // Stretched to exactly this size.
    virtual Image Render(int width, int height) const = 0;
    // Stretched to the whole of a transparent image, but only into these rows of it, with premultiplied alpha.
    virtual void DrawRows(Image& image, int top, int bottom) const = 0;
    // The same without any drawing, where it has exactly these pixels already, as the next frame of a film has.
    virtual std::shared_ptr<const Image> ReadyPixels(int /*width*/, int /*height*/) const { return nullptr; }
};

}  // namespace engine
