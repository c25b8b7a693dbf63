#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Geometry.h"
#include "engine/graphics/Image.h"

namespace engine {

class PictureSource;

// A picture, owned by the engine and valid until the process ends. It needs no window.
// Its size is the nominal one that layouts use; vector art is rastered later, for the size it is drawn at.
// Loading reads only that size, so it is cheap, and rasters that go unused are dropped by themselves.
class Texture {
public:
    // The resource at a path without extension, in any letter case. The same path gives the same picture.
    // A missing or broken one gives none and, the first time, one log line.
    static const Texture* Load(std::string_view path);
    // The same without the log line for a missing one: for optional pictures and frame sequences.
    static const Texture* TryLoad(std::string_view path);
    // The content of an SVG, PNG or JPEG file; none, with a log line, when it is none of these.
    static const Texture* FromBytes(std::string_view bytes, std::string name = {});
    static const Texture* FromPixels(Image pixels, std::string name = {});
    // One white pixel, to be stretched and tinted.
    static const Texture* White();
    // Gives back the pixels of a picture made from bytes or pixels, which draws nothing from then on.
    // Does nothing to none or to a resource, which others may be using.
    static void Destroy(const Texture* texture);
    // Gives such a picture other pixels, of any size: the next frame of a film. Whoever draws it shows them.
    // Does nothing where `Destroy` does nothing, to a destroyed picture, or with an empty image.
    static void Replace(const Texture* texture, Image pixels, AlphaKind alpha = AlphaKind::Straight);

    Texture(std::string path, std::unique_ptr<PictureSource> source);
    ~Texture();

    // "Images/Fx/Halo", as it was first asked for.
    const std::string& Path() const { return m_Path; }
    // "Halo".
    std::string Name() const;
    int Width() const { return m_Width; }
    int Height() const { return m_Height; }
    Vector2 Size() const { return {static_cast<float>(m_Width), static_cast<float>(m_Height)}; }
    // The picture at its nominal size, or at any other. Rasters anew at every call.
    Image Pixels() const { return Pixels(m_Width, m_Height); }
    Image Pixels(int width, int height) const;
    // Shared, so that another thread can draw from it while the picture is replaced or destroyed.
    const std::shared_ptr<const PictureSource>& Source() const { return m_Source; }
    bool IsDestroyed() const { return !m_Source; }
    // How often its pixels have been replaced.
    int Revision() const { return m_Revision; }

private:
    std::string m_Path;
    std::shared_ptr<const PictureSource> m_Source;
    int m_Width = 0;
    int m_Height = 0;
    int m_Revision = 0;
};

// A missing picture has no size.
inline Vector2 SizeOf(const Texture* picture) {
    return picture ? picture->Size() : Vector2{};
}

}  // namespace engine
