#include <algorithm>

#include "rules/moves/Carrying.h"
#include "rules/moves/Move.h"

namespace rules {
namespace {

using namespace actions;
using namespace board;
using namespace equation;
using engine::Rect;

// Lets the player reorder the terms of a bracket, and in a level that stands in line those of a side too.
// Offers every gap but the two beside the term. It counts no move.
class RlRuleMoveInAdd final : public RlRuleSnapTargetBase {
public:
    bool CanExecute(const Evt&, Card* card) override {
        StartSnapTarget();
        const auto* sum = card ? As<CardGroupAdd>(card->parent) : nullptr;
        if (!sum || !sum->ContainCard(card)) return false;
        if (LevelFunc::CardIsOnTopOfBoard(card) && !Level().levelPrototype->m_FormatInLine) return false;

        const int rank = sum->FindPositionOfCardInGroup(card);
        for (int gap = 0; gap <= sum->Count(); ++gap) {
            if (gap != rank && gap != rank + 1) OfferGap(*sum, gap);
        }
        return !m_LSnapTarget.empty();
    }

    bool ExecuteSnappingDragEnd(const Evt&, Card*) override {
        const Card* neighbour = m_RSTFound->m_AssociatedCard;
        if (!IsFreeToMove(m_CardStart) || !IsFreeToMove(neighbour)) return false;

        const bool goesBehind = m_RSTFound->m_Orientation == Orientation::Right;
        ReorderInGroup(m_CardStart, neighbour->GetIndexInParent() + (goesBehind ? 1 : 0));
        StartSound("Sons/SndEff_D_DeckToAdd");
        return true;
    }

private:
    // Gap 0 lies before the first term.
    void OfferGap(const CardGroupAdd& sum, int gap) {
        const float half = 5 * std::max(sum.m_ZL2.x, sum.m_ZL2.y);
        const auto square = [half](float left, const Card* level) {
            return Rect{left, level->m_WG2.Center().y - half, 2 * half, 2 * half};
        };

        if (gap == 0) {
            Card* first = sum.Get(0);
            RegisterSnapTarget(square(first->m_WG2.x - half, first), first, Orientation::Left);
            return;
        }
        Card* before = sum.Get(gap - 1);
        const Card* after = gap < sum.Count() ? sum.Get(gap) : nullptr;
        const Rect area = after ? square((before->m_WG2.XMax() + after->m_WG2.x) / 2 - half, after)
                                : square(before->m_WG2.XMax() + half, before);
        RegisterSnapTarget(area, before, Orientation::Right);
    }
};

const RuleRegistration<RlRuleMoveInAdd> registration{RuleName::kMoveInAdd};

}  // namespace
}  // namespace rules
