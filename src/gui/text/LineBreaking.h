#pragma once

#include <string>
#include <string_view>

namespace gui {

// Turns a blank into a line break wherever the next word would bring the line to `maxCharsInLine` characters.
// A word is never cut. Only a `TextMeshLocalizer` breaks its lines so.
std::string BreakLine(std::string_view text, int maxCharsInLine);

}  // namespace gui
