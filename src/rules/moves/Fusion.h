#pragma once

#include "equation/algebra/CardFuncComplex.h"
#include "equation/cards/CardFwd.h"

// Making one created card of several members of a sum or a product.
// Where they are inverted, the card stands for their reciprocal and belongs below the bar.
namespace rules {

using FusedCards = equation::CardFuncComplex::Occurrence;

// A card with a new background that stands for these, which stay where they are.
// None when there are no cards, or when they are in neither a sum nor a product.
equation::CardElementComplex* CreateCardCpx(const FusedCards& place);

// Such a card, with the background that was handed out last, takes their place in the equation.
equation::CardElementComplex* ReplaceByCardCpx(const FusedCards& place);

}  // namespace rules
