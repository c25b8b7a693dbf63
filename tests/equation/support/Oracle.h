#pragma once

#include <optional>

#include "equation/cards/CardFwd.h"
#include "equation/support/Exact.h"

// What a tree of cards is worth, by exact arithmetic that shares no code with the game's own algebra.
// Every picture or letter stands for a large number of its own, so two values are equal only if they always are.
// Holes, bubbles, drop marks and bare cards have no value: whatever holds one is undefined.
namespace test {

// As a formula in x. An empty sum is 0 and an empty product 1; a line is its left side minus its right side.
Formula ExactValue(const equation::Card* card);

// The one x that solves the line. None when it is undefined, has no x left, or isn't linear.
std::optional<Exact> ExactSolution(const equation::CardLine* line);

// Whether both sides are defined and equal for this x. Holds for lines of any degree, so it also
// follows a player who multiplies both sides by the box.
bool IsSolvedBy(const equation::CardLine* line, Exact x);

}  // namespace test
