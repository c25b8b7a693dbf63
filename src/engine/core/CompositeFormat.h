#pragma once

#include <array>
#include <span>
#include <string>
#include <string_view>

#include <fmt/format.h>

namespace engine {

std::string FillPlaceholders(std::string_view format, std::span<const std::string> arguments);

// Puts the arguments in the places of "{0}", "{1}" …; "{{" and "}}" stand for single braces.
// Made for texts that nobody compiles: whatever does not fit stays as it stands.
template <class... Args>
std::string CompositeFormat(std::string_view format, const Args&... args) {
    return FillPlaceholders(format, std::array<std::string, sizeof...(args)>{fmt::format("{}", args)...});
}

}  // namespace engine
