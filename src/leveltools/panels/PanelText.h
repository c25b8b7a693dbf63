#pragma once

#include <string_view>

#include "engine/core/Geometry.h"

namespace leveltools {

// A white line from the left edge, in the middle of the height. `fontSize` is a step of the font manager's reading
// font; a text that is wider than the rectangle gets a smaller one. In device pixels.
void DrawPanelText(const engine::Rect& rect, std::string_view text, int fontSize);

}  // namespace leveltools
