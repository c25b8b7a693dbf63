#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/Font.h"

namespace engine {

// Letters, each with the font that it is set in.
struct StyledText {
    std::u32string letters;
    std::vector<const Font*> fonts;

    void Append(std::string_view text, const Font& font);
};

// Knows <b>, <size=N> and their closing tags, which may nest, and &lt; and &amp;. Anything else stands as it is
// written. A size is in units of `pixelsPerUnit`.
StyledText ParseRichText(std::string_view markup, const Font& font, float pixelsPerUnit);
// For whatever a user or a server wrote: it will be shown letter for letter.
std::string EscapeRichText(std::string_view text);

}  // namespace engine
