#include <map>
#include <vector>

#include "rules/moves/Carrying.h"
#include "rules/moves/Move.h"

namespace rules {
namespace {

using namespace actions;
using namespace board;
using namespace equation;
using engine::Rect;
using engine::Vector2;

// Lets the player reorder the factors above the bar, or those below it.
// Offers every gap of the row but the two beside the factor. It counts no move.
class RlRuleMoveInMult final : public RlRuleSnapTargetBase {
public:
    bool CanExecute(const Evt&, Card* card) override {
        StartSnapTarget();
        m_FactorAfter.clear();
        auto* product = card ? As<CardGroupMult>(card->parent) : nullptr;
        if (!product || !product->ContainCard(card) || LevelFunc::CardIsOnDeck(card)) return false;

        const bool isAbove = product->CardIsPositiv(card);
        const CardList row = product->Factors(isAbove);
        product->ComputeLRectInter();
        const std::vector<Rect>& gaps =
            product->m_LRInter[isAbove ? CardGroupMult::kNumeratorRow : CardGroupMult::kDenominatorRow];
        for (std::size_t gap = 0; gap <= row.size(); ++gap) {
            const Card* before = gap > 0 ? row[gap - 1] : nullptr;
            const Card* after = gap < row.size() ? row[gap] : nullptr;
            if (before == card || after == card) continue;
            const Rect dot = Rect::At(gaps[gap].Center() - Vector2{1, 1}, {2, 2});
            m_FactorAfter[RegisterSnapTarget(dot, product)] = after;
        }
        return !m_LSnapTarget.empty();
    }

    bool ExecuteSnappingDragEnd(const Evt&, Card*) override {
        const auto* product = Cast<CardGroupMult>(m_RSTFound->m_AssociatedCard);
        if (!IsFreeToMove(product) || !product->ContainCard(m_CardStart)) return false;

        const Card* after = m_FactorAfter.at(m_RSTFound);
        const Card* lastOfRow = product->Factors(product->CardIsPositiv(m_CardStart)).back();
        const int index = after ? product->FindPositionOfCardInGroup(after) : lastOfRow->GetIndexInParent() + 1;
        if (index < 0) return false;

        ReorderInGroup(m_CardStart, index);
        StartAction(Make<ActionRefreshBoard>());
        StartSound("Sons/SndEff_M_MoveInBoard");
        return true;
    }

private:
    // The factor to the right of each gap; none at the end of the row.
    std::map<SnapTargetPtr, const Card*> m_FactorAfter;
};

const RuleRegistration<RlRuleMoveInMult> registration{RuleName::kMoveInMult};

}  // namespace
}  // namespace rules
