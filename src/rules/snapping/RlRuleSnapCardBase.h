#pragma once

#include "rules/RlRuleBase.h"

namespace rules {

// The base of moves that drop a card straight onto another: the target lights up while it is the card nearest to
// the finger. A move says in ExecuteDragMoveFirstPass which cards it wants, through ClaimCard.
class RlRuleSnapCardBase : public RlRuleBase {
public:
    // A claim with this priority keeps multiplying and dividing from the deck out of the competition.
    static constexpr float kHighPriority = 10;

    // Also makes the card a ghost.
    void ExecuteDragStart(const Evt& evt, equation::Card* card) override;
    void ExecuteDragMoveSecondPass(const Evt& evt, const TargetInfo& target) override;
    void ExecuteSnappingDragMove(const Evt& evt) override;
    void NonAutoAbortDrag() override { UnmarkSnappedCard(); }

    equation::Card* m_CardStart = nullptr;
    equation::Card* m_CardSnapped = nullptr;  // held, or held last; none when the snap is on a marking

protected:
    // Writes `card` into the record, and answers true, when the finger is nearer to it than to the best so far.
    static bool ClaimCard(equation::Card* card, const Evt& evt, TargetInfo& target);
    static bool ClaimCardWithPriority(equation::Card* card, const Evt& evt, TargetInfo& target);

    // Puts the target's light out and gives the snap up.
    void ReleaseSnappedCard();

private:
    void UnmarkSnappedCard();
};

}  // namespace rules
