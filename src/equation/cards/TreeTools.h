#pragma once

#include "equation/cards/CardElementNumber.h"
#include "equation/cards/CardFwd.h"

// Small questions and edits that products, the algebra and the solver share.
namespace equation {

// Whether the card is the number card of this value.
inline bool IsNumber(const Card* card, double value) {
    const auto* number = As<CardElementNumber>(card);
    return number && number->Value() == value;
}

// Whether the card is the number 1 or -1.
inline bool IsUnit(const Card* card) {
    return IsNumber(card, 1) || IsNumber(card, -1);
}

// The entries of the group in entry `index` take its place, in their order.
// Out of a negative entry they come with the other sign: a - (b - c) becomes a - b + c, a / (b / c) becomes a / b c.
void Dissolve(CardGroup* group, int index);

// A new product takes the card's entry, place and zoom, and holds the card as its only factor.
// Give it another, or the next simplification undoes this.
CardGroupMult* WrapInProduct(Card* card);
// The product of which the card is a factor; a term is wrapped in one first.
CardGroupMult* ProductAround(Card* card);

// The replacement takes the card's entry, place and zoom.
void ReplaceInPlace(const Card* card, Card* replacement);

}  // namespace equation
