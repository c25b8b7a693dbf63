#include "rules/moves/RlRuleCreateAOnA.h"

#include "equation/cards/TreeTools.h"
#include "rules/moves/Factors.h"
#include "rules/moves/Move.h"

namespace rules {

using namespace board;
using namespace equation;

namespace {

const RuleRegistration<RlRuleCreateAOnA> registration{RuleName::kCreateAOnA};

bool CanBecomeFraction(const Card* card) {
    return IsNumber(card, 1) && !card->IsDeno() && (Is<CardGroupMult>(card->parent) || Is<CardGroupAdd>(card->parent));
}

bool CanFillHoles(const Card* card) {
    if (!card || Is<CardCapsule>(card) || Is<CardElementBubble>(card) || Is<CardHole>(card) || !CanBeDivisor(card)) {
        return false;
    }
    return !card->IsAGroup() || LevelFunc::CardIsOnDeck(card);
}

}  // namespace

bool RlRuleCreateAOnA::CanExecute(const Evt&, Card* card) {
    if (m_State == State::ChooseTheCard) return CanFillHoles(card);
    if (!CanBecomeFraction(card)) return false;
    m_Card = card;
    return true;
}

bool RlRuleCreateAOnA::ExecuteDragEnd(const Evt& evt, Card*) {
    return m_State == State::Waiting && ExecuteDragEndWaiting(evt);
}

bool RlRuleCreateAOnA::ExecuteDragEndWaiting(const Evt& evt) {
    const bool wentDown = evt.m_Pos.y - evt.m_StartPos.y >= m_Card->m_WG2.height / 2;
    // Another animation may have taken the 1 away since the drag began.
    if (!wentDown || !Level().GetEqtLine()->ContainCardRecurs(m_Card)) return false;

    ProductAround(m_Card)->Add(MakeCard<CardHole>(), kDenominator);
    ReplaceInPlace(m_Card, MakeCard<CardHole>());
    Manager().SetNonAutoMode(this);
    m_State = State::ChooseTheCard;
    return true;
}

void RlRuleCreateAOnA::ExecuteClic(const Evt&, Card* card) {
    if (m_State != State::ChooseTheCard) return;

    for (Card* leaf : Level().GetEqtLine()->GetEqCard()) {
        if (Is<CardHole>(leaf)) ReplaceInPlace(leaf, ShownCopy(card));
    }
    m_IsNonAutoFinished = true;
    m_State = State::Waiting;
    StartSound("Sons/SndEff_Rule_a_by_a");
    AddAMove();
}

void RlRuleCreateAOnA::Abort() {
    RlRuleBase::Abort();
    m_State = State::Waiting;
}

}  // namespace rules
