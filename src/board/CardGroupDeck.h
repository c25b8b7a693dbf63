#pragma once

#include <vector>

#include "equation/cards/CardGroup.h"

namespace board {

// The row of cards under the board that the player brings into the equation.
// It keeps the level's list of deck names in step with its cards, hides a card that may be used
// only once and gives it back on undo. The static commands act on the running level's deck.
class CardGroupDeck : public equation::CardGroup {
public:
    static constexpr equation::CardClass kClass = equation::CardClass::Deck;

    CardGroupDeck() : CardGroup(kClass) {}

    // The running level's deck; none while no level runs.
    static CardGroupDeck* Instance();

    // Copies of the cards, in deck order.
    equation::CardList GetLCardDeck() const;
    bool ContainCpxValue(const equation::Card* createdCard) const;

    // True offers every card of the catalogue, with a button that flips letters and numbers.
    static void setFullDeckValue(bool isFull);
    // What that button does.
    static void ShowNextPage();
    // Puts these very cards into the deck, then the created cards of m_LCardCpx. Created cards
    // among `cards` are passed over. Raises an error for anything but a leaf.
    static void ChangeDeck(const equation::CardList& cards);
    // Removes the first card that has the value of `card`, whatever its sign. A created card and one of the level's own
    // are never taken for each other.
    static void RemoveCard(const equation::Card* card);
    static void UpdateDeckListCardStr(CardGroupDeck* deck);
    // In levels whose deck cards work only once: hides or shows the deck's cards like `card`.
    static void ShowCard(const equation::Card* card, bool isShown);
    using CardGroup::ShowCard;

    // Empties the deck and forgets used and created cards, for a new attempt at a level.
    void Reset();
    // Files the card that the present move used up under the line just stored.
    void AddOneLine();
    // After the undo stack has gone back: gives back the cards of the moves that it no longer holds.
    void DoUndo();
    // Offers a copy of a card that the player has created, unless its value is on offer with either sign.
    void AddCardCpx(const equation::Card* created);
    // Takes back what AddCardCpx offered for that value.
    void RemoveCardCpx(const equation::Card* created);
    // Offers exactly those created cards whose value is on the board.
    void CheckIfCpxNeeded();

    engine::Vector2 ComputeLocal() override;
    void ComputeEqtPosZoom(engine::Vector2 zoom, engine::Vector2 origin);

    // Below 1 when the cards would not fit side by side.
    static inline float m_DeckZoom = 0.5f;
    // The cards made with the create-card tool during this level.
    equation::CardList m_LCardCpx;

private:
    struct UsedCard {
        equation::Card* card = nullptr;
        int place = 0;  // in the undo stack, of the line that its move made
    };

    std::vector<UsedCard> m_LUndoCard;
    equation::Card* m_CurrentUndoCard = nullptr;  // used up by the move that is not stored yet
};

}  // namespace board
