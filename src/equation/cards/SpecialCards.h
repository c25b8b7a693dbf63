#pragma once

#include "equation/cards/CardElementString.h"

namespace equation {

// The deck's card that puts a pair of brackets on the board.
class CardElementBubble : public CardElementString {
public:
    static constexpr CardClass kClass = CardClass::Bubble;

    CardElementBubble();

    CardElementBubble* Clone() const override;
};

// The deck's card that starts the making of a created card.
class CardCreateCard : public CardElementString {
public:
    static constexpr CardClass kClass = CardClass::CreateCard;

    CardCreateCard();

    CardCreateCard* Clone() const override;
};

// An empty place where the result of a move belongs. The player fills it with a card from the deck.
class CardHole : public CardElementString {
public:
    static constexpr CardClass kClass = CardClass::Hole;

    CardHole();

    // Without the card under it.
    CardHole* Clone() const override;

    // Puts a card under the hole, and lets it spiral into it.
    void SetCard(Card* card);
    void DrawCard() override;

    Card* m_CardSimplified = nullptr;
};

}  // namespace equation
