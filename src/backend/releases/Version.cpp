/*
 * Turns dotted text into a list of numbers and back. TryParse does all the checking, and Parse
 * turns its empty answer into an exception, which Running passes on.
 */
#include "backend/releases/Version.h"

#include <fmt/ranges.h>

#include "engine/core/Errors.h"
#include "engine/core/Strings.h"
#include "framework/analytics/AppInfoUtility.h"

namespace backend {

using namespace engine;

std::optional<Version> Version::TryParse(std::string_view text) {
    const std::vector<std::string> pieces = Split(text, '.');
    if (pieces.size() < 2 || pieces.size() > 4) return std::nullopt;
    Version version;
    // A new Version already holds 0 and 0, so without this "1.4" would become 0.0.1.4.
    version.m_Numbers.clear();
    for (const std::string& piece : pieces) {
        // Unreadable pieces become -1, so the test below refuses "1.x" and "1.-2" alike.
        const int number = ParseInt(Trim(piece)).value_or(-1);
        if (number < 0) return std::nullopt;
        version.m_Numbers.push_back(number);
    }
    return version;
}

Version Version::Parse(std::string_view text) {
    const std::optional<Version> version = TryParse(text);
    return version ? *version : throw FormatError("The text is not a version");
}

Version Version::Running() {
    return Parse(framework::AppInfoUtility::GetVersion());
}

std::string Version::ToString() const {
    return fmt::format("{}", fmt::join(m_Numbers, "."));
}

}  // namespace backend
