#include "engine/core/Json.h"

#include <fmt/core.h>

#include "engine/core/Errors.h"

namespace engine {
namespace {

template <class Source>
Json Parse(Source& text) {
    constexpr int kDeepestNesting = 128;
    const auto limitDepth = [](int depth, Json::parse_event_t, Json&) {
        if (depth > kDeepestNesting) {
            throw FormatError("JSON is nested too deeply");
        }
        return true;
    };
    try {
        return Json::parse(text, limitDepth);
    } catch (const Json::parse_error& error) {
        throw FormatError(fmt::format("Invalid JSON at byte {}", error.byte));
    } catch (const Json::exception&) {
        throw FormatError("JSON holds a number that is out of range");
    }
}

}  // namespace

Json ParseJson(std::string_view text) {
    return Parse(text);
}

Json ParseJson(std::istream& stream) {
    return Parse(stream);
}

}  // namespace engine
