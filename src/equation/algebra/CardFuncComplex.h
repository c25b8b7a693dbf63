#pragma once

#include <vector>

#include "equation/cards/CardFwd.h"

// Finds the places of an equation where the cards that a created card stands for lie together.
// A sum is looked for among the terms of sums, a product among the factors of products. Nothing is changed.
namespace equation::CardFuncComplex {

struct Occurrence {
    CardList cards;           // entries of one group, in the order of the created card's own
    bool isInverted = false;  // the product holds the reciprocal: every factor is in the other row
};

// In the group and in every group below it, each group before those inside it.
std::vector<Occurrence> FindCpxCard_recursiv(const CardGroup* group, const CardElementComplex* created);
// Among the entries of this group alone.
std::vector<Occurrence> FindCpxCard_L0(const CardGroup* group, const CardElementComplex* created);

}  // namespace equation::CardFuncComplex
