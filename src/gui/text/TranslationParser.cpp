#include "gui/text/TranslationParser.h"

#include <fmt/format.h>

#include "engine/core/Log.h"
#include "engine/core/Strings.h"

namespace gui {

using namespace engine;

namespace {

std::string WithoutSpreadsheetQuotes(std::string_view content) {
    const std::size_t lastQuote = content.rfind('"');
    if (content.starts_with('"') && lastQuote > 0) content = content.substr(1, lastQuote - 1);
    return ReplaceAll(content, "\"\"", "\"");
}

void ReadLine(std::string_view line, TextTable& table) {
    if (line.starts_with('#') || line.starts_with("//") || Trim(line).empty()) return;

    const std::size_t separator = line.find('=');
    if (separator == std::string_view::npos) {
        Log::Info(fmt::format("Failed to parse <{}>", line));
        return;
    }
    const std::string_view key = line.substr(0, separator);
    if (!table.emplace(key, ReplaceAll(line.substr(separator + 1), "\\n", "\n")).second) {
        Log::Error(fmt::format("Duplicated key {}", key));
    }
}

}  // namespace

TextTable TranslationParser::Parse(std::string_view content) {
    TextTable table;
    for (const std::string& line : Split(ReplaceAll(WithoutSpreadsheetQuotes(content), "\r", "\n"), '\n')) {
        ReadLine(line, table);
    }
    return table;
}

}  // namespace gui
