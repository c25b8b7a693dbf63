#pragma once

#include "equation/cards/CardFwd.h"

namespace rules {

// The cards that the player has picked to fuse: always members of one group, so terms of a sum or factors of a product.
// Once all members of a group are picked the group stands for them, and the picking can go on one level up.
class CardSelection {
public:
    // In the order of picking. A side that is picked whole is its only card.
    const equation::CardList& Cards() const { return m_LCard; }
    // The group in which the picking goes on; none while nothing is picked.
    equation::CardGroup* GetCommunRoot() const;
    // The picked members of that group.
    equation::CardList Members() const;
    // Whether the card is picked, or lies in a group that is.
    bool Contains(const equation::Card* card) const;
    // Whether a tap on the card may change the selection.
    bool IsWithinReach(const equation::Card* card) const;
    // There are several cards, or a group.
    bool CanValidate() const;

    // Both are for cards within reach, and take the whole member that the card is part of.
    void Pick(equation::Card* card);
    void Unpick(const equation::Card* card);
    void Clear() { m_LCard.clear(); }

private:
    equation::Card* AutoSelecGroup(equation::Card* tapped) const;
    void MergeFullGroups();

    equation::CardList m_LCard;
};

}  // namespace rules
