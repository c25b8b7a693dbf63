#pragma once

#include <string_view>

#include "engine/graphics/Font.h"
#include "engine/graphics/Image.h"

// Measures and draws single lines with the font files of the machine. Each letter comes from the first of the
// face's files that has it. With no file at all, widths are estimated and nothing is drawn.
namespace engine::typesetter {

// Whether any of the files has it.
bool Has(const Font& font, char32_t letter);
int WidthOf(const Font& font, std::u32string_view line);
// In white, from the left end of the baseline. Answers the width.
int Draw(const Font& font, std::u32string_view line, int x, int baseline, Image& target);

}  // namespace engine::typesetter
