#pragma once

#include <string_view>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Geometry.h"
#include "engine/graphics/Font.h"

namespace engine {

class Texture;

enum class TextAnchor {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
};

// A width for each side of a rectangle.
struct RectOffset {
    float left = 0;
    float right = 0;
    float top = 0;
    float bottom = 0;

    static constexpr RectOffset All(float width) { return {width, width, width, width}; }
    Rect Shrink(const Rect& rect) const;
};

// The look of a label or a control. A plain value: copy a skin's style and change it.
// Left alone it writes white text from the top left in the current skin's font, on nothing.
// Text is never cut off at the edge of its rectangle.
struct GUIStyle {
    const Font* font = nullptr;  // None: the current skin's.
    int fontSize = 0;            // 0: the font's own.
    Color textColor{1, 1, 1, 1};
    TextAnchor alignment = TextAnchor::UpperLeft;
    bool wordWrap = false;
    RectOffset padding{};
    // The plate behind the text: a picture cut in nine by `border`, or else a rounded plate, in this colour.
    Color backgroundColor{0, 0, 0, 0};
    const Texture* background = nullptr;
    RectOffset border{};

    const Font& EffectiveFont() const;
    // The size that holds the text without wrapping, padding included.
    Vector2 CalcSize(std::string_view text) const;
    // The height that holds the text in a rectangle of this width.
    float CalcHeight(std::string_view text, float width) const;
};

// The styles that controls use when the call names none, and the font they share.
// A new skin is ready for use: wrapping white labels, slate plates, the default font.
// The GUI only points at its current skin, so a change to a skin lasts.
struct GUISkin {
    GUISkin();

    const Font* font = nullptr;  // None: the default font.
    GUIStyle label;
    GUIStyle box;
    GUIStyle button;
    GUIStyle toggle;
    GUIStyle textField;
    Color accentColor;                   // Slider thumbs, scroll bars, ticks, the text cursor.
    std::vector<GUIStyle> customStyles;  // Starts with one copy of the label style.
};

}  // namespace engine
