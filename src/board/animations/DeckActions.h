#pragma once

#include <memory>
#include <vector>

#include "actions/ActionBase.h"
#include "equation/cards/CardFwd.h"

namespace board {

class ActionCardZoom;

// Fills the running level's deck from its equation, the moment it is started: the one, the bubble and the zero,
// then one card of each kind on the board, the right side first. Created cards are left out.
class ActionComputeDeckFromEq : public actions::ActionBase {
public:
    void StartAction() override;
    bool DoAction() override { return false; }
};

// Exchanges the cards of the running level's deck:
// the old ones shrink into their centres, then the new ones grow out of theirs.
class ActionChangeDeck : public actions::EndsOneStepLater<> {
public:
    explicit ActionChangeDeck(equation::CardList newDeck);

    void StartAction() override;

private:
    bool Step() override;
    void ShrinkOldCards();
    void GrowNewCards();
    equation::CardList WrapDeckCards();
    void UnwrapCards();
    void Play(std::shared_ptr<ActionCardZoom> zoom);

    equation::CardList m_NewDeck;
    bool m_DeckChanged = false;
    std::vector<equation::CardCapsule*> m_LCapsule;
    std::shared_ptr<ActionCardZoom> m_LastZoom;  // All cards zoom in step, so one tells for all.
};

}  // namespace board
