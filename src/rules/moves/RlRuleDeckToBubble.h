#pragma once

#include "rules/snapping/RlRuleSnapCardBase.h"

namespace rules {

// Lets the player put a bracket round a term by dropping the deck's bracket card on any card of it.
// Every drop on the board counts as a move, also one that finds no term.
class RlRuleDeckToBubble final : public RlRuleSnapCardBase {
public:
    bool CanExecute(const Evt& evt, equation::Card* card) override;
    bool ExecuteDragMoveFirstPass(const Evt& evt, TargetInfo& target) override;
    bool ExecuteDragEnd(const Evt& evt, equation::Card* card) override;
    bool ExecuteSnappingDragEnd(const Evt& evt, equation::Card* card) override;

    // Set by each new bracket, and cleared by each lesson in taking out a factor.
    static inline bool m_IsFirstBubbleCreatedTuto = false;

private:
    static void CreateFinalAction(equation::Card* card);
};

}  // namespace rules
