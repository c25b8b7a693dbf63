#pragma once

#include <string_view>

#include "engine/core/Geometry.h"

namespace engine {

enum class FontFace {
    Title,    // Round and bold, for Latin headings.
    Reading,  // Plain, for Latin sentences.
    ReadingBold,
    NonLatin,  // Cyrillic and East Asian scripts.
};

// A face at one size in device pixels, owned by the engine and valid until the process ends.
// Letters that the face lacks are taken from the other faces, and so is all of a face that is not installed.
// Texts are UTF-8. It needs no window.
class Font {
public:
    // From one line to the next, in font sizes.
    static constexpr float kLineSpacing = 1.25f;

    static const Font* Get(FontFace face, int size);
    // The reading face at 14 pixels.
    static const Font* Default();

    Font(FontFace face, int size) : m_Face(face), m_Size(size) {}

    FontFace Face() const { return m_Face; }
    int Size() const { return m_Size; }
    const Font* WithSize(int size) const { return Get(m_Face, size); }
    const Font* Zoomed(float zoom) const { return WithSize(RoundToInt(static_cast<float>(m_Size) * zoom)); }
    float LineHeight() const;
    // The room a text takes when it breaks only at its own line ends.
    Vector2 Measure(std::string_view text) const;

private:
    FontFace m_Face;
    int m_Size;
};

}  // namespace engine
