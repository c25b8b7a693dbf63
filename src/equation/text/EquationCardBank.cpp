/*
 * Builds the table of tokens once and looks tokens up in it. MakeRows generates the rows,
 * simpleCards keeps them in a static vector, and NamesByToken indexes them through views into
 * their strings, so the rows must not change once the index exists. Composed cards stand in a list
 * of their own, which callers may change and the static reset empties.
 */
#include "equation/text/EquationCardBank.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <unordered_map>

#include "engine/core/StaticReset.h"

namespace equation {
namespace {

struct Style {
    std::string_view suffix;
    int letterCount;
};
constexpr std::array kStyles{Style{"", 12}, Style{"L", 10}, Style{"T", 10}};
constexpr int kLargestNumber = 99;

const engine::StaticReset reset{[] { EquationCardBank::complexCards().clear(); }};

std::vector<EquationCardBank::EquationCard> MakeRows() {
    // HoleL and HoleT lose their letter here, because the decoder knows a hole by the bare name
    // "Hole" alone.
    std::vector<EquationCardBank::EquationCard> rows{
        {"Bubble", "Bubble"}, {"CreateCard", "CreateCard"},
        {"Key", "x"},         {"KeyL", "xL"},
        {"KeyT", "xT"},       {"Hole", "Hole"},
        {"HoleL", "Hole"},    {"HoleT", "Hole"},
    };
    for (const auto& [suffix, letterCount] : kStyles) {
        for (int i = 0; i < letterCount; ++i) {
            // Numbers start at 1 and letters at 'a': with i = 2 and the suffix "L", the token C3L
            // stands for "cL".
            rows.push_back(
                {fmt::format("C{}{}", i + 1, suffix), fmt::format("{}{}", static_cast<char>('a' + i), suffix)});
        }
    }
    for (const Style& style : kStyles) {
        for (int number = 0; number <= kLargestNumber; ++number) {
            rows.push_back({fmt::format("N{}{}", number, style.suffix), fmt::format("{}{}", number, style.suffix)});
        }
    }
    return rows;
}

const std::unordered_map<std::string_view, std::string_view>& NamesByToken() {
    static const auto names = [] {
        std::unordered_map<std::string_view, std::string_view> index;
        for (const auto& row : EquationCardBank::simpleCards()) index.emplace(row.name, row.equationName);
        return index;
    }();
    return names;
}

}  // namespace

const std::vector<EquationCardBank::EquationCard>& EquationCardBank::simpleCards() {
    static const std::vector<EquationCard> rows = MakeRows();
    return rows;
}

std::vector<EquationCardBank::EquationCardComplex>& EquationCardBank::complexCards() {
    static std::vector<EquationCardComplex> rows;
    return rows;
}

std::optional<std::string_view> EquationCardBank::CardExist(std::string_view token) {
    const auto& names = NamesByToken();
    // The table is asked first, so a composed card can't replace a token that it already has.
    if (const auto found = names.find(token); found != names.end()) return found->second;
    const auto composed = std::ranges::find(complexCards(), token, &EquationCardComplex::name);
    if (composed == complexCards().end()) return std::nullopt;
    // The view points into the list, so it holds only until that row is changed or removed.
    return composed->equationName;
}

void EquationCardBank::Initialize() {
    NamesByToken();
}

}  // namespace equation
