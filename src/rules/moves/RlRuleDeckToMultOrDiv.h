#pragma once

#include "rules/moves/SecondHalf.h"
#include "rules/snapping/RlRuleSnapTargetBase.h"

namespace rules {

// Lets the player make a deck card a factor of a term, above or below the bar. In guided levels every other term of
// both sides then gets a placeholder for the same card, which a hand or the player fills.
// The two moves that derive from it say where a term that is no product takes the card.
class RlRuleDeckToMultOrDiv : public WithSecondHalf<RlRuleSnapTargetBase> {
public:
    bool CanExecute(const Evt& evt, equation::Card* card) override;
    bool ExecuteDragMoveFirstPass(const Evt& evt, TargetInfo& target) override;
    bool ExecuteSnappingDragEnd(const Evt& evt, equation::Card* card) override;

    bool ExecuteNonAutoSnappingDragEnd(const Evt& evt, equation::Card* card) override;
    void ShowSolution() override;
    void GUIDrawGauffre() override;

protected:
    // kNumerator or kDenominator.
    explicit RlRuleDeckToMultOrDiv(bool row) : m_IsPositiv(row) {}

    // Each target keeps only `share` of its area, the part farthest from the term.
    virtual void AddPlainTermTargets(equation::Card* term, float share) = 0;

private:
    int KSide() const;
    void AddSnapTargets(equation::Card* term, const equation::Card* deckCard);

    equation::Card* AddTheCardToBoard();
    equation::CardGroupMult* AddFactor(equation::Card* term, equation::Card* factor) const;
    void MarkGauffre(const equation::Card* doneTerm);
    void FlyIntoPlaceholder(equation::Card* placeholder) const;
    void EndOfRule();

    bool m_IsPositiv;
    bool m_GauffreFromLeft = true;  // the end of its term at which the first factor went, and all others go
    bool m_ShowGauffre = false;     // the markings have swooped in, and the placeholders have taken over
    float m_TimeStartDrawingTarget = 0;
};

}  // namespace rules
