#pragma once

#include <vector>

#include "equation/cards/CardFwd.h"
#include "rules/RlRuleBase.h"

// What the moves that put a factor into terms, or take one out of them, ask of the card tree.
namespace rules {

// False only for a factor below the bar of its own product.
bool CardIsAbove(const equation::Card* card);
// Above the bar, and alone there.
bool IsOnlyNumerator(const equation::Card* card);
// False for a 0, and for a created card that is one in disguise, as [a + -a] is.
bool CanBeDivisor(const equation::Card* card);
// The product of which the card is a factor; else the card itself.
equation::Card* TermOf(equation::Card* card);
// The sum of which the card is a term, or a factor of a term; or none.
equation::CardGroupAdd* FindParentAdd(const equation::Card* card);

// The term itself when it is a product; else a new product round it.
equation::CardGroupMult* AsProduct(equation::Card* term);
// Stands in a product where a factor is still to come, or has gone.
equation::CardElementString* MakePlaceholder();

// A quick flick of a 1 is meant to wipe it away, wherever it ends.
bool IsSwipedOne(const Evt& evt, const equation::Card* card);

// A sum that a factor can be multiplied into, and the row in which its terms then hold the factor.
struct Distribution {
    equation::CardGroupAdd* sum;
    bool row;
};

// The sums in the product of `factor`; of an inner product only the first.
// A factor above the bar doesn't go into a sum below it.
std::vector<Distribution> FindTargetGroupAdd(const equation::Card* factor);

// The first card of `term` that has the value of `factor` and stands in `row`; or none.
// A term that is a single card stands above the bar.
equation::Card* FindOccurrence(equation::Card* term, const equation::Card* factor, bool row);
// One such card for each term of the bracket round `factor`, in its row.
// Empty when a term has none, when there is only one term, and for the terms of a side.
equation::CardList FindCommonFactor(const equation::Card* factor);

}  // namespace rules
