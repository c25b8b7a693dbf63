#pragma once

#include "rules/RlRuleBase.h"

namespace rules {

// Lets the player rewrite a 1 as a card over itself, in two steps.
// Dragging the 1 downwards makes a fraction of two holes; the rule then owns the input until a tap names the card.
// That tap fills every hole of the equation, and only then the move counts.
class RlRuleCreateAOnA final : public RlRuleBase {
public:
    enum class State { Waiting, ChooseTheCard };

    RlRuleCreateAOnA() { m_IsStroke = true; }

    bool CanExecute(const Evt& evt, equation::Card* card) override;
    bool ExecuteDragEnd(const Evt& evt, equation::Card* card) override;
    void ExecuteClic(const Evt& evt, equation::Card* card) override;
    void Abort() override;

    // The first step, with m_Card. False when the gesture didn't go far enough down.
    bool ExecuteDragEndWaiting(const Evt& evt);

    equation::Card* m_Card = nullptr;  // the 1
    State m_State = State::Waiting;
};

}  // namespace rules
