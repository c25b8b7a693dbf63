#pragma once

#include "rules/snapping/RlRuleSnapTargetBase.h"

namespace rules {

// Lets the player put a term into a bubble that stands in the same sum. A factor can't go without its product.
// A bracket that goes in loses its own outline, which counts as a second move.
class RlRuleMoveToBubble final : public RlRuleSnapTargetBase {
public:
    bool CanExecute(const Evt& evt, equation::Card* card) override;
    bool ExecuteSnappingDragEnd(const Evt& evt, equation::Card* card) override;

    // Set by each of these moves, and cleared by each lesson in taking out a factor.
    static inline bool m_FirstMoveToBubbleDoneTuto = false;
};

}  // namespace rules
