/*
 * Turns JSON text into a Json value and raises a FormatError for text it refuses. The stream form
 * reads everything into a string and passes it to the text form, which scans the nesting before
 * the library parses.
 */
#include "engine/core/Json.h"

#include <fmt/core.h>

#include <istream>
#include <iterator>
#include <string>

#include "engine/core/Errors.h"

namespace engine {
namespace {

// The library could tell while it reads, but would then take time by the square of a list's length.
bool IsNestedTooDeeply(std::string_view text) {
    constexpr int kDeepestNesting = 128;
    std::ptrdiff_t depth = 0;
    bool isQuoted = false;
    for (std::size_t at = 0; at < text.size() && depth <= kDeepestNesting; ++at) {
        const char letter = text[at];
        // Steps over the escaped letter, so the quote in \" does not end the string and brackets
        // after it stay uncounted.
        if (letter == '\\') ++at;
        if (letter == '"') isQuoted = !isQuoted;
        if (isQuoted) continue;
        if (letter == '[' || letter == '{') ++depth;
        if (letter == ']' || letter == '}') --depth;
    }
    return depth > kDeepestNesting;
}

}  // namespace

Json ParseJson(std::string_view text) {
    if (IsNestedTooDeeply(text)) throw FormatError("JSON is nested too deeply");
    try {
        return Json::parse(text);
    } catch (const Json::parse_error& error) {
        throw FormatError(fmt::format("Invalid JSON at byte {}", error.byte));
    } catch (const Json::exception&) {
        // Comes second because parse_error derives from this type. A number such as 1e999 ends
        // here.
        throw FormatError("JSON holds a number that is out of range");
    }
}

Json ParseJson(std::istream& stream) {
    return ParseJson(std::string(std::istreambuf_iterator(stream), {}));
}

}  // namespace engine
