#pragma once

#include "equation/cards/CardFwd.h"

namespace board {
class Bracket;
}

// Questions about the live equation of the running level: where a card lies, where the boxes and
// the bubbles are, whether the level is won. A "term" is a card that lies directly on a side.
// A question about no card, or asked while no level runs, is answered with false or none.
namespace board::LevelFunc {

enum class Side { Left, Right };

equation::CardLine* GetEqtLine();
void ComputeParentHood();

// The box

// There is one box, also counting those in created cards, and it is alone on its side.
bool IsWon();
bool IsXAlone(equation::CardGroupAdd* side);
bool IsCardX(const equation::Card* card);
// The first box that is a term.
equation::Card* FindXOneSide(equation::CardGroupAdd* side);
equation::Card* FindX();
// Boxes at any depth, left side first.
equation::CardList FindAllX();
equation::CardList FindAllXIncludingCpx();
equation::CardList FindAllGroupWithoutX(Side side);
equation::CardList RetrieveXsInGroupInsideBoxes(equation::CardGroup* group);
int CountCardsInsideBoxes(equation::CardElementComplex* createdCard);
// Whether a move would leave the equation without any box.
bool GroupContainsLastRemainingXInstances(equation::CardGroup* group);
bool XDivXEliminatesLastRemainingXInstances(equation::Card* dragged, equation::Card* target);

// Where a card lies

bool CardIsOnLeftBoard(const equation::Card* card);
bool CardIsOnRightBoard(const equation::Card* card);
bool CardsAreOnSameSide(const equation::Card* first, const equation::Card* second);
bool CardIsOnDeck(const equation::Card* card);
// The card is a whole side.
bool CardIsLeftOrRightBoard(const equation::Card* card);
// The card is a term.
bool CardIsOnTopOfBoard(const equation::Card* card);
bool CardIsOnTopOfRightBoard(const equation::Card* card);
// The term that is, or holds, the card.
equation::Card* GetParentOnBoard(equation::Card* card);
bool HasParentHood(const equation::Card* ancestor, const equation::Card* card);
bool IsCardInsideMultGroupRecursive(const equation::Card* card);
// Taking the card away would leave its side empty.
bool ShouldRespawnZero(const equation::Card* card);
// The places that wait for the second card of a move from the deck.
equation::CardList FindAllGauffres();

// Bubbles

bool IsCardBubbleBracket(const equation::Card* card);
bool IsCardEmptyBubble(const equation::Card* card);
equation::CardList FindAllBubbleBrackets();
// The bracket of the nearest sum around the card. A bubble gets it when it is first drawn.
Bracket* GetCardBubbleBracket(const equation::Card* card);
bool IsCardInBubble(const equation::Card* card);
bool IsCardInArmoredBubble(const equation::Card* card);
bool IsCardInsideArmoredBubbleRecursive(const equation::Card* card);
equation::CardGroupAdd* GetGrpAddIfMultGroupContainsBubble(equation::Card* card);

// Replaces every created card of the line by what it holds, however deeply they are nested.
void ExploseAllCardCpx(equation::CardLine* line);

}  // namespace board::LevelFunc
