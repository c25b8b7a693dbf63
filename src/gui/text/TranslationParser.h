#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

namespace gui {

using TextTable = std::map<std::string, std::string, std::less<>>;

// Reads a text table: lines of "key=text", with "\n" for a line break and "#" or "//" before a comment.
// A table that a spreadsheet has wrapped in quotes reads the same.
// A faulty or repeated line is logged and skipped, so that one slip does not cost the language.
class TranslationParser {
public:
    static TextTable Parse(std::string_view content);
};

}  // namespace gui
