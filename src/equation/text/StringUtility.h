#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The three splitters of the expression reader.
// What they answer points into the text they were given.
namespace equation::StringUtility {

// A text cut at its first pair of brackets: before(inside)after.
struct BracketBloc {
    std::string_view before;
    std::string_view inside;
    std::string_view after;
};

// The text without its spaces, tabs and line feeds.
std::string RemoveAllWhite(std::string_view text);

// None for a text without "("; raises an error when that bracket is never closed.
std::optional<BracketBloc> FindBracketBloc(std::string_view text);

// Cuts at every ";" that stands outside brackets. Empty pieces are kept.
std::vector<std::string_view> FindParam(std::string_view text);

}  // namespace equation::StringUtility
