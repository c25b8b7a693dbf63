/*
 * Works out how much room styled text takes and gives a new skin its looks. Both measurements go
 * through EffectiveFont, so they follow the current skin and the style's font size. They add the
 * padding to the text, while Shrink takes such widths off a rectangle.
 */
#include "engine/imgui/GUIStyle.h"

#include "engine/graphics/text/TextLayout.h"
#include "engine/imgui/GUI.h"

namespace engine {
namespace {

// From the palette of the art.
constexpr Color kInk = Color::FromHex(0x272a52);
constexpr Color kPaper = Color::FromHex(0xfff6e2);
constexpr Color kSlate = Color::FromHex(0x3f4a8f);
constexpr Color kCoral = Color::FromHex(0xf26a4b);

constexpr RectOffset kPlatePadding{8, 8, 4, 4};

}  // namespace

Rect RectOffset::Shrink(const Rect& rect) const {
    return {rect.x + left, rect.y + top, rect.width - left - right, rect.height - top - bottom};
}

// The style's own font comes first, then the current skin's, then the default one; a positive
// fontSize is applied last, to whichever was chosen.
const Font& GUIStyle::EffectiveFont() const {
    const Font* chosen = font ? font : GUI::Skin().font;
    if (!chosen) chosen = Font::Default();
    return fontSize > 0 ? *chosen->WithSize(fontSize) : *chosen;
}

Vector2 GUIStyle::CalcSize(std::string_view text) const {
    return EffectiveFont().Measure(text) + Vector2{padding.left + padding.right, padding.top + padding.bottom};
}

float GUIStyle::CalcHeight(std::string_view text, float width) const {
    // A width of 100 with 8 of padding on each side wraps at 84; without wordWrap the width plays
    // no part.
    const float room = wordWrap ? width - padding.left - padding.right : kInfinity;
    return TextLayout::Get(EffectiveFont(), text, room)->Size().y + padding.top + padding.bottom;
}

// customStyles copies label, which works because label is declared before it and members are
// initialised in that order.
GUISkin::GUISkin()
    : label{.wordWrap = true},
      box{.textColor = kPaper,
          .alignment = TextAnchor::UpperCenter,
          .padding = kPlatePadding,
          .backgroundColor = kInk.WithAlpha(0.75f)},
      button{.textColor = kPaper,
             .alignment = TextAnchor::MiddleCenter,
             .padding = kPlatePadding,
             .backgroundColor = kSlate},
      toggle{.alignment = TextAnchor::MiddleLeft, .backgroundColor = kPaper},
      textField{
          .textColor = kInk, .alignment = TextAnchor::MiddleLeft, .padding = kPlatePadding, .backgroundColor = kPaper},
      accentColor(kCoral),
      customStyles{label} {}

}  // namespace engine
