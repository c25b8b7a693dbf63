#pragma once

#include "shell/support/PlayTable.h"
#include "shell/support/Solutions.h"

namespace test {

// Plays the checker's steps with the table's finger, as a teacher would for a child to follow: it travels to each
// card, rests there, and waits until the board has stopped. It knows a gesture for each move, and no level.
// It needs a mouse, since only that can be seen while it touches nothing.
class SolutionPlayer {
public:
    // Puts the finger where the game's own hands wait.
    explicit SolutionPlayer(PlayTable& table);

    // Raises an error at the first step that the game doesn't take, or after which its line or count is another.
    void Play(const Solution& solution);

private:
    using Card = equation::Card;
    using Vector2 = engine::Vector2;
    using Step = SolutionStep;

    void Play(const Step& step);

    // The gestures, each for the moves that share it.
    void TapCard(const Step& step);
    void DoubleTapCard(const Step& step);
    void DragOntoPartner(const Step& step);
    void CarryAcross(const Step& step);
    void GiveToBracket(const Step& step);
    void CollectFromBracket(const Step& step);
    void Pack(const Step& step);
    void AddFromDeck(const Step& step);
    void ScaleFromDeck(const Step& step);
    void SwipeAcross(const Step& step);
    void PullIntoFraction(const Step& step);
    void WrapInBubble(const Step& step);
    void PressPanelButton(const Step& step);

    equation::CardGroup* GroupOf(const Step& step) const;
    equation::CardList CardsOf(const Step& step) const;
    // Turns it over first if it lies the other way up.
    Card* ReadyDeckCard(const Step& step);
    Vector2 FreePlace(Table::Side side) const;

    void Tap(Vector2 place);
    void Touch();
    void Drag(Card* card, Vector2 goal);
    void Swipe(Vector2 from, Vector2 by);
    // The halves of a drag, for goals that show only once the card has been lifted.
    void Lift(Card* card, Vector2 towards);
    void Drop(Vector2 goal);
    void GoTo(Vector2 place);
    void Glide(Vector2 goal, float seconds);
    void LookAtResult();

    PlayTable& m_Table;
    Vector2 m_Finger;
};

}  // namespace test
