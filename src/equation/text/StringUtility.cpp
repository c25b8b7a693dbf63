#include "equation/text/StringUtility.h"

#include <fmt/format.h>

#include "engine/core/Errors.h"

namespace equation::StringUtility {
namespace {

int DepthChange(char character) {
    return (character == '(') - (character == ')');
}

}  // namespace

std::string RemoveAllWhite(std::string_view text) {
    std::string compact{text};
    std::erase_if(compact, [](char character) { return character == ' ' || character == '\t' || character == '\n'; });
    return compact;
}

std::optional<BracketBloc> FindBracketBloc(std::string_view text) {
    const std::size_t open = text.find('(');
    if (open == std::string_view::npos) return std::nullopt;

    int depth = 0;
    for (std::size_t i = open; i < text.size(); ++i) {
        depth += DepthChange(text[i]);
        if (depth == 0)
            return BracketBloc{text.substr(0, open), text.substr(open + 1, i - open - 1), text.substr(i + 1)};
    }
    throw engine::FormatError(fmt::format("Missing \")\" in: {}", text));
}

std::vector<std::string_view> FindParam(std::string_view text) {
    std::vector<std::string_view> pieces;
    std::size_t start = 0;
    int depth = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        depth += DepthChange(text[i]);
        if (text[i] == ';' && depth == 0) {
            pieces.push_back(text.substr(start, i - start));
            start = i + 1;
        }
    }
    pieces.push_back(text.substr(start));
    return pieces;
}

}  // namespace equation::StringUtility
