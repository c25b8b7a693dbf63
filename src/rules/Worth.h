#pragma once

#include "equation/cards/CardFwd.h"

// A sum may subtract a term. What a term is worth is its card, negated when its entry is subtracted; any other
// card, of a product, of the deck or under the finger, is its own worth. So ask about the card on the board:
// the dragged copy has no entry.
namespace rules {

bool IsSubtracted(const equation::Card* card);

// As Card::IsSameValue and IsOppositeValue, asked of `first`; the two change places when only one is subtracted.
bool HaveSameWorth(const equation::Card* first, const equation::Card* second);
bool HaveOppositeWorth(const equation::Card* first, const equation::Card* second);

double WorthOf(const equation::CardElementNumber* number);
// The value that a number must have to be worth `worth` in the entry of `replaced`.
double ValueInPlaceOf(const equation::Card* replaced, double worth);
// Number cards end at 99 and -99: a move whose result lies beyond is not offered.
bool FitsOnACard(double value);

// The sign, kAdded or kSubtracted, with which `term` keeps what it is worth to its side when it moves into
// `newSum`: a bracket or a side. Ask before it leaves its old place.
bool SignKeepingWorth(const equation::Card* term, const equation::Card* newSum);

}  // namespace rules
