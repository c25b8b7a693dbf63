#pragma once

#include <string_view>

#include "engine/core/Color.h"
#include "engine/core/Geometry.h"

namespace engine {
class Texture;
}

// Small things to draw in the GUI pass, in device pixels. For views to look for a fault with; no screen draws with
// them.
namespace gui {

// Labels in the current skin. Both answer the text's size.
engine::Vector2 DrawTextCentered(std::string_view text);
engine::Vector2 DrawTextBottomRight(std::string_view text);

// Nine slices. The border is in the picture's own units; its corners grow with the lesser of the two stretches.
void DrawTexWithBorder(const engine::Rect& where, const engine::Texture* texture, float border,
                       engine::Color tint = engine::Color::White());
// A thin frame, to show a developer where something is.
void GUIDrawRect(const engine::Rect& rect, engine::Color color);

}  // namespace gui
