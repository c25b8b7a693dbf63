/*
 * Writes random equations as text by choosing among forms and filling them with smaller random
 * texts. Line picks the style and the shape, Side mixes the terms, and Constant and Linear call
 * themselves with a depth that falls by one for each form. All draws come from one generator, so
 * adding or reordering a draw changes the texts that follow for a given seed.
 */
#include "equation/support/RandomEquations.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <vector>

#include "engine/core/Strings.h"

namespace test {
namespace {

// A braced list is evaluated from left to right, so the texts don't depend on the compiler.
std::string Form(std::string_view name, const std::vector<std::string>& parameters) {
    return fmt::format("{}({})", name, engine::Join(parameters, ";"));
}

}  // namespace

std::string RandomEquations::Line() {
    m_Style = std::array{"", "L", "T"}[Below(3)];
    std::vector<std::string> sides;
    // One line in eight has x below a bar, as constant / linear. Its other terms are constants, so
    // multiplying by the denominator leaves an equation of the first degree at most.
    if (Below(8) == 0) {
        sides = {Form("div", {Constant(m_Depth - 1), Linear(m_Depth - 1)}) + "; " + Side(0), Side(0)};
    } else {
        sides = {Side(1 + Below(2)), Side(Below(2))};
    }
    if (Below(2) == 0) std::swap(sides[0], sides[1]);
    return engine::Join(sides, " = ");
}

std::string RandomEquations::Side(int linearTerms) {
    std::vector<std::string> terms;
    for (int i = 0; i < linearTerms; ++i) terms.push_back(Linear());
    // Up to two constants are added, and the second condition forces one when the side would be
    // empty.
    for (int i = Below(3); i > 0 || terms.empty(); --i) terms.push_back(Constant());
    std::ranges::rotate(terms, terms.begin() + Below(static_cast<int>(terms.size())));
    return engine::Join(terms, "; ");
}

std::string RandomEquations::Constant(int depth) {
    const auto inner = [&] { return Constant(depth - 1); };
    // At depth 0 the draw stops at 4, so a token comes out and the recursion ends.
    switch (Below(depth > 0 ? 10 : 5)) {
    // Three times in four the number is 0, 1 or 2, otherwise anything up to 99.
    case 0: return Signed(fmt::format("N{}{}", Below(Below(4) == 0 ? 100 : 3), m_Style));
    case 1:
    case 2: return Signed(fmt::format("N{}{}", 1 + Below(9), m_Style));
    case 3:
    case 4: return Signed(fmt::format("C{}{}", 1 + Below(4), m_Style));
    case 5: return Signed(Form("mult", {inner(), inner()}));
    case 6: return Signed(Form("div", {inner(), inner()}));
    case 7: return Signed(Form("add", {inner(), inner()}));
    case 8: return Signed(Form("add", {inner()}));
    default: return Signed(Form("cpx", {Form(Below(2) == 0 ? "add" : "mult", {inner(), inner()})}));
    }
}

std::string RandomEquations::Linear(int depth) {
    const auto linear = [&] { return Linear(depth - 1); };
    const auto constant = [&] { return Constant(depth - 1); };
    // Two linear parts are added but not multiplied, and none goes below a bar, so the degree
    // can't rise above one.
    switch (depth > 0 ? Below(9) : 0) {
    case 0:
    case 1: return Signed("Key" + m_Style);
    case 2: return Signed(Form("mult", {constant(), linear()}));
    case 3: return Signed(Form("mult", {linear(), constant()}));
    case 4: return Signed(Form("div", {linear(), constant()}));
    case 5: return Signed(Form("add", {linear(), linear()}));
    case 6: return Signed(Form("cpx", {Form("add", {constant(), linear()})}));
    default: return Signed(Form("add", {linear(), constant()}));
    }
}

std::string RandomEquations::Signed(const std::string& text) {
    return Below(3) == 0 ? "-" + text : text;
}

}  // namespace test
