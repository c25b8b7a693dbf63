/*
 * Strips the quoting of a spreadsheet cell from a table, splits it into lines and passes each key
 * with its text to the callback, in the order of the lines. A repeated key is passed on each time.
 */
#include "framework/localization/DotProperties.h"

#include "engine/core/Log.h"
#include "engine/core/Strings.h"

namespace framework {

using namespace engine;

namespace {

// A spreadsheet puts quotes round a cell, and doubles those inside it.
std::string CleanXlsmFileContent(std::string_view content) {
    const std::size_t lastQuote = content.rfind('"');
    // Needs two quotes, so a lone one at the start stays. Anything after the last quote, such as a
    // line break, is dropped.
    if (content.starts_with('"') && lastQuote > 0) content = content.substr(1, lastQuote - 1);
    return ReplaceAll(content, "\"\"", "\"");
}

}  // namespace

void ReadDotProperties(std::string_view content, const std::function<void(std::string, std::string)>& take) {
    // A "\r\n" turns into two breaks, and the empty line between them is skipped below.
    for (const std::string& line : Split(ReplaceAll(CleanXlsmFileContent(content), "\r", "\n"), '\n')) {
        if (line.starts_with('#') || line.starts_with("//") || Trim(line).empty()) continue;
        const std::size_t equals = line.find('=');
        if (equals == std::string::npos) {
            Log::Info("Failed to parse <" + line + ">");
        } else {
            // Only the first "=" divides, so "a=b=c" gives the key "a" and the text "b=c".
            take(line.substr(0, equals), ReplaceAll(line.substr(equals + 1), "\\n", "\n"));
        }
    }
}

}  // namespace framework
