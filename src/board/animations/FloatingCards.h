#pragma once

#include "engine/core/Geometry.h"
#include "equation/cards/CardFwd.h"

// A floating card belongs to no side: the running level draws it over the board, where its local rectangle says.
// Animations hide the real cards and fly floating copies of them.
namespace board {

// Adds the card to the floating ones, or moves it to the top of them.
void Float(equation::Card* card);
void Unfloat(const equation::Card* card);
bool IsFloating(const equation::Card* card);

// Gives the card this rectangle and zoom, as both its local and its global ones.
void PlaceOnScreen(equation::Card* card, const engine::Rect& rect, engine::Vector2 zoom);
// A copy that shows where `card` shows now, once it floats.
equation::Card* CopyOnScreen(const equation::Card* card);
// Such a copy, already floating.
equation::Card* FloatCopy(const equation::Card* card);

// A copy for the equation. The original may be hidden just now, but no animation would ever show the copy.
equation::Card* ShownCopy(const equation::Card* card);
// Hides a card and all that it holds, and answers them. By the time that they are to show again, the next move may
// have taken them apart.
equation::CardList HideCards(equation::Card* card);
void ShowCards(const equation::CardList& cards);

// A new number card in the style of the running level.
equation::CardElementNumber* MakeNumber(int value);

}  // namespace board
