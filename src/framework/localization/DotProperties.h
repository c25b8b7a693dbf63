#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace framework {

// Reads a table with one "key=text" a line. Nothing is trimmed, "\n" is a line break, "#" and "//" begin a comment
// line, and the whole may be one quoted cell of a spreadsheet. A line without "=" is logged and passed over.
void ReadDotProperties(std::string_view content, const std::function<void(std::string key, std::string text)>& take);

}  // namespace framework
