#pragma once

#include "equation/cards/CardFwd.h"

// Keeps a tree in normal form and multiplies brackets out. Nothing here is a move of the player's:
// the value stays the same, and nothing is animated or recorded.
// A simplification takes any card, does nothing where it doesn't apply, and answers whether it changed the tree.
namespace equation::CardFunc {

// A card that shows nothing, such as a bare card or an empty product, leaves its group.
bool SimplifyEmptyCard(Card* card);
// A bubble with nothing in it leaves its group.
bool SimplifyOnlyBubble(Card* card);
// A sum that is no bracket and adds one term gives way to that term.
bool SimplifyOnlyAdd(Card* card);
// The sums in a sum that are no brackets dissolve: a - (b - c) becomes a - b + c.
bool SimplifyAddAdd(Card* card);
// A product of one numerator gives way to it.
bool SimplifyOnlyMult(Card* card);
// The products in a product dissolve: a / (b / c) becomes a c / b.
bool SimplifyMultMult(Card* card);
// Numerators come before denominators among a product's entries.
bool ReorderMult(Card* card);

// All of the above, on this card alone.
bool DoAllSimplification(Card* card);
// On every card below the group, until nothing changes any more.
bool DoAllSimplificationRecursiv(CardGroup* group);
void DoAllSimplificationRecursiv(CardLine* line);

// The numbers of a sum are reckoned into the first of them.
bool SimplifyAddNum(Card* card);

// Zeroes the local positions of the cards two, four, six … levels below a side.
void SetLocalTo0(Card* side);
// Those one, three, five … levels below the card.
void SetChildTo0(Card* card);

// A copy with its products multiplied out: 2 (x + 3) gives the sum 2 x + 2 3.
// Subtracted terms and denominators stay as they are.
CardGroup* Developp(const CardGroup* group);

}  // namespace equation::CardFunc
