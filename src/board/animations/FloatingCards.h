#pragma once

#include "engine/core/Geometry.h"
#include "equation/cards/CardFwd.h"

// A floating card belongs to no side: the running level draws it over the board, where its local rectangle says.
// Animations hide the real cards and fly floating copies of them.
namespace board {

// Adds the card to the floating ones, or moves it to the top of them.
void Float(equation::Card* card);
void Unfloat(const equation::Card* card);

// Gives the card this rectangle and zoom, as both its local and its global ones.
void PlaceOnScreen(equation::Card* card, const engine::Rect& rect, engine::Vector2 zoom);
// A copy that shows where `card` shows now, once it floats.
equation::Card* CopyOnScreen(const equation::Card* card);
// Such a copy, already floating.
equation::Card* FloatCopy(const equation::Card* card);

// A new number card in the style of the running level.
equation::CardElementNumber* MakeNumber(int value);

}  // namespace board
