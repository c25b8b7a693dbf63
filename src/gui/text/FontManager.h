#pragma once

#include <string_view>

#include "engine/core/Geometry.h"
#include "engine/imgui/GUIStyle.h"

namespace gui {

// Hands out the game's fonts in five sizes, 0 to 4, chosen for the window's height and the player's language.
// A size is meant for a window 768 pixels high; ask again in every pass, and a resize or a new language follows.
// Rectangles are in device pixels. It needs no scene and no window.
class FontManager {
public:
    // `Title` is round and bold, `Tuto` is plain.
    enum class Type { Title, Tuto };
    // Whether a text is shown as it is, or is the key of a text in the player's language.
    enum class Localise { No, Yes };

    // A skin with that font. Sizes outside 0 to 4 count as the nearest.
    static const engine::GUISkin& GetFont(Type type, int size);
    static const engine::GUISkin& GetFontTitle(int size) { return GetFont(Type::Title, size); }
    static const engine::GUISkin& GetFontTuto(int size) { return GetFont(Type::Tuto, size); }

    // The skins of the level designers' tools, at the present size of the screen: green, and blue for what is chosen.
    static engine::GUISkin& SkinCBOGreen();
    static engine::GUISkin& SkinCBOBlue();

    // Gives the GUI's current skin that font, for the labels that follow.
    static void UseFont(Type type, int size);

    // The largest size, from `startSize` down to 0, at which the text fits. Leaves that font in use.
    static int GetFontAdaptedForRect(const engine::Rect& rect, std::string_view text, Type type, int startSize,
                                     Localise localise);
    // Fits the text in the same way and draws it in the middle of the rectangle.
    static void GUILabelCenteredInRect(const engine::Rect& rect, std::string_view text, Type type, int size,
                                       Localise localise);
};

}  // namespace gui
