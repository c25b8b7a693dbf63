#include "rules/moves/Move.h"

namespace rules {
namespace {

using namespace actions;
using namespace board;
using namespace equation;

// Two terms of one sum that add up to 0. Products take no part.
bool CancelEachOther(const Card* dragged, const Card* target) {
    return target && target != dragged && target->parent == dragged->parent && !Is<CardGroupMult>(dragged) &&
           !Is<CardGroupMult>(target) && HaveOppositeWorth(dragged, target);
}

// Takes one pair of like terms out of a side: opposites leave nothing, twins leave their double.
bool SimplifySide(CardGroupAdd& side) {
    for (CardElementString* term : side.GetLNumOrStrCard()) {
        for (Card* other : side.GetLCardInGroup()) {
            const auto relation = term->CompareAbsoluteValue(other);
            if (other == term || relation == Card::ComparedAbsoluteValue::DifferentValue) continue;

            const bool areCardsAlike = relation == Card::ComparedAbsoluteValue::SameSign;
            if (areCardsAlike == (IsSubtracted(term) == IsSubtracted(other))) {
                auto* twice = MakeCard<CardGroupMult>();
                twice->Add(term->Clone());
                twice->Add(MakeCard<CardElementNumber>(2, CardType::Transparent));
                side.Add(twice, side.CardIsPositiv(term));
            }
            side.RemoveChild(term);
            side.RemoveChild(other);
            return true;
        }
    }
    return false;
}

// Lets the player cancel a term against its opposite in the same sum.
// Joins a drag only when there is an opposite, and makes all of them glow; leaves a 0 in the target's place.
class RlRuleXMinusX final : public RlRuleSnapCardBase {
public:
    bool CanExecute(const Evt&, Card* card) override {
        const auto* sum = card ? As<CardGroupAdd>(card->parent) : nullptr;
        if (!sum) return false;

        bool hasOpposite = false;
        for (Card* term : sum->GetLCardInGroup()) {
            if (!CancelEachOther(card, term)) continue;
            RlSnapMgr::AddCardTarget(term);
            hasOpposite = true;
        }
        return hasOpposite;
    }

    bool ExecuteDragMoveFirstPass(const Evt& evt, TargetInfo& target) override {
        Card* nearest = CardNear(evt.m_Pos);
        return !Is<CardGroupAdd>(nearest) && CancelEachOther(m_CardStart, nearest) && ClaimCard(nearest, evt, target);
    }

    // A bracket never snaps, but can still be hit.
    bool ExecuteDragEnd(const Evt&, Card* card) override {
        m_CardStart->m_IsPhantom = false;
        if (!CancelEachOther(m_CardStart, card)) return false;
        Cancel(card);
        return true;
    }

    bool ExecuteSnappingDragEnd(const Evt& evt, Card* card) override { return ExecuteDragEnd(evt, card); }

    bool TrySimplify(CardLine& line) override { return RepeatOnBothSides(line, SimplifySide); }

private:
    void Cancel(Card* target) const {
        Card* zero = MakeResult(0);
        zero->CopyPosInfo(target);

        AddAMove();
        StartAction(Make<ActionAnimPouf>(target->GetGlobalPos(), target->m_ZG2, 0.5f));
        StartAction(Serie({Make<ActionCardDestroy>(m_CardStart), Make<ActionRefreshBoard>()}));
        StartAction(Make<ActionCardReplace>(target, zero));
        StartSound("Sons/SndEff_A_XmXTo0");
        Level().SetAvatarState(AvatarState::XminX, nullptr);
    }
};

const RuleRegistration<RlRuleXMinusX> registration{RuleName::kXMinusX};

}  // namespace
}  // namespace rules
