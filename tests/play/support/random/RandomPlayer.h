#pragma once

#include <functional>
#include <optional>
#include <string>

#include "play/support/Table.h"
#include "play/support/random/Dice.h"
#include "play/support/random/RandomLevel.h"
#include "play/support/random/Umpire.h"

namespace test {

// Plays random levels like a child who has seen every move and understood none: taps, flicks and drags, mostly at
// places where something can happen, often before the last animation is over; undoes and restarts at any moment.
// The seed decides everything, from the device to the last gesture.
class RandomPlayer {
public:
    // Gets a line for each level and each gesture, as it happens.
    using Diary = std::function<void(const std::string&)>;

    // What the table is to be made with, before the player comes.
    static BenchSettings RollDevice(Dice& dice);
    RandomPlayer(Dice& dice, Table& table, MoveCounts& counts, Diary diary);
    virtual ~RandomPlayer() = default;

    // Raises the umpire's Foul.
    void Play();

protected:
    using Card = equation::Card;

    virtual RandomLevel RollLevel() { return RandomLevel::Roll(m_Dice); }
    virtual void TakeTurn();
    virtual void WaitForRest();
    virtual void Undo();
    // Whether there is nothing in front of the cards.
    virtual bool CanTouchCardsAt(engine::Vector2 /*place*/) const { return true; }
    void Note(std::string_view gesture, std::optional<engine::Vector2> place = {});
    void DragFromDeck();
    void TapACard();

    Dice& m_Dice;
    Umpire m_Umpire;

private:
    void ActOnAWhim();

    // Whims
    void StartAnotherLevel();
    void Restart();
    void DoubleTapACard();
    void FlickACard();
    void DragFromBoard();
    void FuseCards();
    void DestroyATerm();
    void ContinueHalfDoneMove();

    // The finger. Places are in reference units.
    void Tap(engine::Vector2 place);
    void Drag(const Card* card);
    void Press(engine::Vector2 place);
    void MoveTo(engine::Vector2 place, float seconds);

    // Aiming
    equation::CardList CardsInView();
    // Prefers the cards that `isPromising` likes, if there are any.
    Card* PickCard(equation::CardList cards, const std::function<bool(const Card*)>& isPromising);
    engine::Vector2 PlaceOn(const Card* card);
    engine::Vector2 GoalFor(const Card* card);
    std::optional<engine::Vector2> OfferedTarget();

    Diary m_Diary;
    Table& m_Table;
    RandomLevel m_Level;
    // Waits for the board once in so many turns.
    int m_Impatience = 2 + m_Dice.Below(5);
    engine::Vector2 m_LastPlace;
    int m_TurnsHalfDone = 0;
};

}  // namespace test
