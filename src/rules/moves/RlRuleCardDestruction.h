#pragma once

#include "rules/RlRuleBase.h"

namespace rules {

// The level editor's eraser: a tap removes any card of the equation, and a side that it empties gets a 0.
// While the eraser is off, as it is in play, it refuses everything.
class RlRuleCardDestruction final : public RlRuleBase {
public:
    bool CanExecute(const Evt& evt, equation::Card* card) override;
    void ExecuteClic(const Evt& evt, equation::Card* card) override;

    using RlRuleBase::ApplyRule;
    // Works whether the eraser is on or not. Forced, the cards go at once, uncounted, and no 0 comes.
    void ApplyRule(const equation::CardList& cards, Forced forced) override;

    static inline bool m_CardDestructionActivated = false;
};

}  // namespace rules
