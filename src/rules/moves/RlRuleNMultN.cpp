#include "rules/moves/Carrying.h"
#include "rules/moves/Move.h"

namespace rules {
namespace {

using namespace actions;
using namespace board;
using namespace equation;

double ProductOf(const Card* first, const Card* second) {
    return Cast<CardElementNumber>(first)->m_PValue * Cast<CardElementNumber>(second)->m_PValue;
}

// Replaces one product of numbers, but no fraction, by its value.
bool SimplifySide(CardGroupAdd& side) {
    for (const CardGroupMult* product : side.GetLGpMultRecursiv()) {
        if (!product->IsFullNum() || product->CountNegativ() > 0) continue;
        product->parent->ReplaceChild(product, MakeCard<CardElementNumber>(product->GetValue(), CardType::Transparent));
        return true;
    }
    return false;
}

// Lets the player multiply two numbers on the same side of a product's bar. The result takes the target's place.
// A pair whose product fits on no card is not offered. A 1 is only ever the target: dragging it is another move.
class RlRuleNMultN final : public RlRuleSnapTargetBase {
public:
    bool CanExecute(const Evt&, Card* card) override {
        StartSnapTarget();
        const auto* number = As<CardElementNumber>(card);
        const auto* product = number ? As<CardGroupMult>(number->parent) : nullptr;
        if (!product || number->m_PValue == 1 || LevelFunc::CardIsOnDeck(card)) return false;

        for (Card* factor : product->Factors(product->CardIsPositiv(card))) {
            if (factor == card || !Is<CardElementNumber>(factor) || !FitsOnACard(ProductOf(card, factor))) continue;
            RegisterSnapTarget(On(factor), factor);
        }
        return !m_LSnapTarget.empty();
    }

    bool ExecuteSnappingDragEnd(const Evt&, Card*) override {
        Card* target = m_RSTFound->m_AssociatedCard;
        if (!IsFreeToMove(m_CardStart) || !IsFreeToMove(target)) return false;

        AddAMove();
        Card* result = MakeResult(ProductOf(m_CardStart, target));
        StartAction(Make<ActionCardDestroy>(m_CardStart));
        StartAction(Serie({Make<ActionCardReplace>(target, result), Make<ActionRefreshBoard>()}));
        StartSound("Sons/SndEff_A_NmultN");
        return true;
    }

    bool TrySimplify(CardLine& line) override { return RepeatOnBothSides(line, SimplifySide); }
};

const RuleRegistration<RlRuleNMultN> registration{RuleName::kNMultN};

}  // namespace
}  // namespace rules
