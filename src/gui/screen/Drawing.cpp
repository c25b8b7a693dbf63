/*
 * Draws labels and frames straight into the current GUI pass, measuring text first so that it can
 * be placed by its size.
 */
#include "gui/screen/Drawing.h"

#include <algorithm>
#include <cmath>

#include "engine/imgui/GUI.h"
#include "gui/screen/GUIUtility.h"

namespace gui {

using namespace engine;

Vector2 DrawTextCentered(std::string_view text) {
    const Vector2 size = GUIUtility::MeasureString(text);
    const Vector2 middle = GUIUtility::DeviceSize() / 2;
    // The middle is rounded down to a whole pixel: a width of 1025 centres on 512.
    GUI::Label(Rect::Around({std::floor(middle.x), std::floor(middle.y)}, size), text);
    return size;
}

Vector2 DrawTextBottomRight(std::string_view text) {
    constexpr Vector2 kMargin{20, 20};
    const Vector2 size = GUIUtility::MeasureString(text);
    GUI::Label(Rect::At(GUIUtility::DeviceSize() - size - kMargin, size), text);
    return size;
}

void DrawTexWithBorder(const Rect& where, const Texture* texture, float border, Color tint) {
    if (!texture) return;
    const GUIScope tinted(GUI::Color() * tint);
    // A 64 by 64 picture in a 128 by 256 area gets 2, so a border of 8 is drawn 16 wide.
    const float stretch = std::min(where.width / texture->Size().x, where.height / texture->Size().y);
    GUI::DrawTextureSliced(where, texture, RectOffset::All(border), stretch);
}

void GUIDrawRect(const Rect& rect, Color color) {
    // Replaces the current GUI color, where DrawTexWithBorder multiplies its tint with it.
    const GUIScope tinted(color);
    GUI::DrawTextureSliced(rect, Texture::Load("Images/Fx/DebugRect"), RectOffset::All(3));
}

}  // namespace gui
