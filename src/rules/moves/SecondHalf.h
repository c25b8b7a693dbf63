#pragma once

#include <memory>

#include "board/RunningLevel.h"
#include "board/animations/ActionCardGoTo.h"
#include "levels/LevelPrototype.h"
#include "rules/RlRuleMgr.h"

// What a deck card did to one side, it must do to the other. In guided levels that second half is either shown by a
// hand or asked of the player.
namespace rules {

// In seconds.
struct HandTiming {
    float reach;  // from where the hand waits to the deck
    float carry;
    float rest;  // on the card, before it lets go
};

// The hand fetches a copy of `deckCard` and lays it over `place`, a hidden card of the equation, wherever the layout
// takes that meanwhile. The copy is gone when the action ends.
actions::ActionPtr BringByHand(const equation::Card* deckCard, const equation::Card* place, const HandTiming& timing);

// Plays `hands` while the player can only watch.
void Demonstrate(const RlRuleBase& rule, actions::ActionPtr hands);

// Adds to a rule the wait for the second half: the deck card bobs, nothing but that card is accepted, and each
// refusal points at it.
template <class Base>
class WithSecondHalf : public Base {
public:
    void ShowRefusal(const Evt&) override { Base::WarnAtDeckCard(AwaitedCard()); }

    void UpdateDeckCardWantsToGo() override {
        if (m_DeckCardWantsToGo) m_DeckCardWantsToGo->DoAction();
    }

    void Abort() override {
        if (m_DeckCardWantsToGo) m_DeckCardWantsToGo->EndAction();
        m_DeckCardWantsToGo.reset();
        Base::Abort();
    }

protected:
    // Without guidance the player minds the balance alone, and a level designer wants none.
    static bool IsSecondHalfDue() { return Base::Level().levelPrototype->IsGuided() && !Base::Level().IsBeingEdited(); }

    // None unless the move is half done.
    const equation::Card* AwaitedCard() const { return m_DeckCardWantsToGo ? m_DeckCardWantsToGo->m_Card : nullptr; }

    // Takes all input until the rule sets m_IsNonAutoFinished.
    void AwaitSecondHalf(equation::Card* deckCard) {
        Base::Manager().SetNonAutoMode(this);
        m_DeckCardWantsToGo = std::make_unique<board::ActionCardWantsToGo>(deckCard, Base::OverWantsToGo(deckCard));
        m_DeckCardWantsToGo->StartAction();
    }

private:
    std::unique_ptr<board::ActionCardWantsToGo> m_DeckCardWantsToGo;
};

}  // namespace rules
