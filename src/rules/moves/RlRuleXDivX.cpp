#include "rules/moves/RlRuleXDivX.h"

#include "board/DisplayManager.h"
#include "equation/catalogue/CardPrototypeBank.h"
#include "rules/moves/Move.h"

namespace rules {

using namespace actions;
using namespace board;
using namespace equation;

namespace {

// The moment of the animation at which the two cards begin to whirl.
constexpr float kSoundDelay = 0.272f;

// Roomy, and above the card: a finger that comes up from the denominator has to mean it.
engine::Rect DropAreaOf(const Card* numerator) {
    const engine::Rect rect = numerator->GetVisibleCardRect();
    const float margin = Board::GetBoardCardSize(rect.Center()) / 4;
    return rect.Grown(margin).Moved({0, -margin});
}

bool ContainsX(Card* card) {
    return card->CountCard(CardPrototypeBank::m_CardKey, LookInCpx::Yes) > 0;
}

// Cancels one leaf below a bar against a factor above it, for a 1 or a -1.
bool SimplifySide(CardGroupAdd& side) {
    for (CardGroupMult* product : side.GetLGpMultRecursiv()) {
        for (Card* below : product->Factors(kDenominator)) {
            if (!Is<CardElementString>(below)) continue;
            for (Card* above : product->Factors(kNumerator)) {
                if (!Is<CardElementString>(above) && !Is<CardElementNumber>(below)) continue;
                const auto relation = below->CompareAbsoluteValue(above);
                if (relation == Card::ComparedAbsoluteValue::DifferentValue) continue;

                const int quotient = relation == Card::ComparedAbsoluteValue::SameSign ? 1 : -1;
                product->RemoveChild(below);
                product->RemoveChild(above);
                Card* number = MakeCard<CardElementNumber>(quotient, CardType::Transparent);
                if (product->Count() > 0) {
                    product->Add(number);
                } else {
                    product->parent->ReplaceChild(product, number);
                }
                return true;
            }
        }
    }
    return false;
}

const RuleRegistration<RlRuleXDivX> registration{RuleName::kXDivX};

}  // namespace

bool RlRuleXDivX::CanExecute(const Evt&, Card* card) {
    StartSnapTarget();
    const auto* product = card ? As<CardGroupMult>(card->parent) : nullptr;
    if (!product || !product->ContainCard(card) || product->CardIsPositiv(card)) return false;

    for (Card* factor : product->Factors(kNumerator)) {
        if (!LevelFunc::IsCardBubbleBracket(factor) && factor->IsSameValue(card)) {
            RegisterSnapTarget(DropAreaOf(factor), factor);
        }
    }
    return !m_LSnapTarget.empty();
}

bool RlRuleXDivX::ExecuteSnappingDragEnd(const Evt&, Card* card) {
    if (!card) return false;

    // Not `card`: the finger may be nearer to a neighbour than to the factor that the snap holds.
    Card* numerator = m_RSTFound->m_AssociatedCard;
    if (ContainsX(m_CardStart) && LevelFunc::XDivXEliminatesLastRemainingXInstances(m_CardStart, numerator)) {
        RefuseLosingLastBox(numerator);
        return false;
    }

    AddAMove();
    m_CardStart->parent->RemoveChild(m_CardStart);
    DisplayManager::ComputeEquationRect(*Level().GetEqtLine());
    StartAction(Serie({
        Make<ActionAnimAdivA>(numerator, Manager().m_CardDrag->Clone()),
        Make<ActionRefreshBoard>(),
    }));
    StartAction(Serie({Wait(kSoundDelay), Sound("Sons/SndEff_Rule_a_by_a")}));
    return true;
}

bool RlRuleXDivX::TrySimplify(CardLine& line) {
    return RepeatOnBothSides(line, SimplifySide);
}

bool RlRuleXDivX::IsSameOrOppositeValue(const Card* first, const Card* second) {
    return first->IsSameValue(second) || first->IsOppositeValue(second);
}

}  // namespace rules
