#pragma once

#include "equation/cards/CardFwd.h"

// Builds sums and products out of cards, and sheds groups that hold only one. For tools to come; nothing in the program
// builds cards with it.
namespace equation::CardGroupTool {

// A new group of copies, well linked; the two cards stay as they are. A first card that is such a group is added to.
CardGroupAdd* AddOrSub(const Card* first, const Card* second, bool isPositive);
CardGroupMult* MultOrDiv(const Card* first, const Card* second, bool isPositive);
CardGroupAdd* Add(const Card* first, const Card* second);
CardGroupAdd* Sub(const Card* first, const Card* second);
CardGroupMult* Mult(const Card* first, const Card* second);
CardGroupMult* Div(const Card* first, const Card* second);

// A sum, a product or the deck, but no plain group.
bool IsCardGroup(const Card* card);

// These answer what should stand in the card's place.
// The only entry of a group, if it is positive or a subtracted number, which is then turned.
Card* SimplifyStructure_OneLevel(Card* card);
// The same at every level, from the leaves up.
Card* SimplifyStructure(Card* card);
// A 0 for a sum without terms.
Card* CheckNull(Card* card);

}  // namespace equation::CardGroupTool
