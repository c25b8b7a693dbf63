#pragma once

#include <string>
#include <string_view>

#include "equation/cards/CardFwd.h"

// Equations as one line of text, for tests: "Key; -mult(N2;C1) = N2".
// Terms are expression texts, ";" between them. The cards go to the current arena.
namespace test {

// One term. A "-" before a form turns the card over.
equation::Card* MakeTerm(std::string_view text);
// The terms of one side, in a sum that is no bracket. Empty text gives an empty side.
equation::CardGroupAdd* MakeSide(std::string_view terms);
// Without " = " the text is the left side, and the right side is empty.
equation::CardLine* MakeLine(std::string_view text);

// The reverse, with "; " between the terms, and " = " before a right side that holds any.
std::string SideText(const equation::CardGroup* side);
std::string LineText(const equation::CardLine* line);

// Whether every card's parent is the group or line that holds it, and no card stands in two places.
bool IsWellLinked(const equation::Card* root);

}  // namespace test
