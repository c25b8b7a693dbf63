#pragma once

#include <string>
#include <string_view>

#include "equation/cards/CardFwd.h"
#include "equation/catalogue/CardType.h"

// Equations the way a teacher would type them, card for card:
//
//     x + -a + 3        three terms; "-a" is the card a turned over
//     x - a             a subtracted term. Blanks stand round the signs of a sum, and nowhere else
//     2*x/3*a           2 and x above the bar, 3 and a below it
//     2*(x + 1)         a bracket
//     [a + b], -[a*b]   a created card
//     ?   _   ()        a hole, the placeholder of a half-done move, the deck's bracket card
//     {a*b}   <1>       what the next simplification dissolves; a card in the capsule of an animation
namespace equation {

// The cards go to the current arena. Text that can't be read raises a FormatError.
CardGroupAdd* ReadSide(std::string_view text, CardType style);
CardLine* ReadEquation(std::string_view text, CardType style);
// One term, which is in no sum.
Card* ReadTerm(std::string_view text, CardType style);

// Any card, a side or a whole line.
std::string Write(const Card* card);

}  // namespace equation
