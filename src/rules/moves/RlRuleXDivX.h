#pragma once

#include "rules/snapping/RlRuleSnapTargetBase.h"

namespace rules {

// Lets the player drag a factor from below the bar onto its like above it, which becomes a 1.
// Refuses to divide away the last boxes of the equation.
class RlRuleXDivX final : public RlRuleSnapTargetBase {
public:
    bool CanExecute(const Evt& evt, equation::Card* card) override;
    bool ExecuteSnappingDragEnd(const Evt& evt, equation::Card* card) override;
    bool TrySimplify(equation::CardLine& line) override;

    // As the cards stand. `Card::IsSameOrOpposite` also reckons with what a product comes to.
    static bool IsSameOrOppositeValue(const equation::Card* first, const equation::Card* second);
};

}  // namespace rules
