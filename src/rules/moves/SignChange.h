#pragma once

#include <memory>

#include "equation/cards/CardFwd.h"

namespace board {
class ActionCardTurn;
}

namespace rules {

// Makes a card that no group holds its opposite: a leaf, or one number of a product, is turned over; anything else
// gets a factor -1 in front. Answers the card, or the new product round it.
equation::Card* MakeOpposite(equation::Card* card);

// Shows on the dragged copy what crossing the equals sign does to it: it flips, or a -1 slides out in front.
// Every change starts from a new copy, so the finger may cross to and fro faster than the animations play.
class SignPreview {
public:
    void ShowOpposite();
    void ShowOriginal();
    // As ShowOriginal, at once.
    void Drop();

private:
    void Flip(equation::Card* leaf);

    std::shared_ptr<board::ActionCardTurn> m_ActionCardTurn;
    bool m_HasChangedCopy = false;
};

}  // namespace rules
