#include "rules/moves/Carrying.h"
#include "rules/moves/Move.h"

namespace rules {
namespace {

using namespace actions;
using namespace board;
using namespace equation;

double SumOf(const Card* first, const Card* second) {
    return WorthOf(Cast<CardElementNumber>(first)) + WorthOf(Cast<CardElementNumber>(second));
}

// Replaces the numbers of a side by their total.
bool SimplifySide(CardGroupAdd& side) {
    const auto numbers = side.GetLNumCard();
    if (numbers.size() < 2) return false;

    double total = 0;
    for (const CardElementNumber* number : numbers) {
        total += WorthOf(number);
        side.RemoveChild(number);
    }
    side.Add(MakeCard<CardElementNumber>(total, CardType::Transparent));
    return true;
}

// Lets the player add two numbers of one sum. The result takes the place of the target.
// A pair whose sum fits on no card is not offered.
class RlRuleNAddN final : public RlRuleSnapTargetBase {
public:
    bool CanExecute(const Evt&, Card* card) override {
        StartSnapTarget();
        const auto* sum = Is<CardElementNumber>(card) ? As<CardGroupAdd>(card->parent) : nullptr;
        if (!sum) return false;

        for (Card* number : sum->GetLNumCard()) {
            if (number != card && FitsOnACard(SumOf(card, number))) RegisterSnapTarget(On(number), number);
        }
        return !m_LSnapTarget.empty();
    }

    bool ExecuteSnappingDragEnd(const Evt&, Card*) override {
        Card* target = m_RSTFound->m_AssociatedCard;
        if (!IsFreeToMove(m_CardStart) || !IsFreeToMove(target)) return false;

        AddAMove();
        Card* result = MakeResult(ValueInPlaceOf(target, SumOf(m_CardStart, target)));
        result->CopyPosInfo(target);
        target->parent->ReplaceChild(target, result);
        StartAndStep(Make<ActionCardDestroy>(m_CardStart));
        StartAction(Make<ActionRefreshBoard>());
        StartSound("Sons/SndEff_A_NaddN");
        return true;
    }

    bool TrySimplify(CardLine& line) override { return RepeatOnBothSides(line, SimplifySide); }
};

const RuleRegistration<RlRuleNAddN> registration{RuleName::kNAddN};

}  // namespace
}  // namespace rules
