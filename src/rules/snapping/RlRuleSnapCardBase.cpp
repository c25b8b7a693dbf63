/*
 * Offers cards as drop targets and holds the one that wins. During a free drag, claims compete by
 * distance in a shared record; the second pass takes the winner from it and lights it, and later
 * moves check that it is still the card near the finger.
 */
#include "rules/snapping/RlRuleSnapCardBase.h"

#include "equation/cards/Card.h"
#include "gui/math/GeometryUtility.h"

namespace rules {

using equation::Card;
using gui::GeometryUtility;

bool RlRuleSnapCardBase::ClaimCard(Card* card, const Evt& evt, TargetInfo& target) {
    const float distance = GeometryUtility::DistToRect(card->m_WG2, evt.m_Pos);
    if (distance >= target.DistMin) return false;
    target.DistMin = distance;
    target.m_Card = card;
    // An earlier claim may have set this, and the second pass would then hold no card.
    target.m_IsGauffre = false;
    return true;
}

bool RlRuleSnapCardBase::ClaimCardWithPriority(Card* card, const Evt& evt, TargetInfo& target) {
    // The radius is tested before ClaimCard, because that call already writes to the record: a
    // card out of reach must leave no trace.
    if (GeometryUtility::DistToRect(card->m_WG2, evt.m_Pos) >= SnappingRadius()) return false;
    if (!ClaimCard(card, evt, target)) return false;
    target.Priority = kHighPriority;
    return true;
}

void RlRuleSnapCardBase::ExecuteDragStart(const Evt&, Card* card) {
    m_CardStart = card;
    m_CardStart->m_IsPhantom = true;
    m_CardSnapped = nullptr;
}

void RlRuleSnapCardBase::ExecuteDragMoveSecondPass(const Evt&, const TargetInfo& target) {
    m_CardSnapped = target.m_IsGauffre ? nullptr : target.m_Card;
    if (m_CardSnapped) m_CardSnapped->m_IsSnapSelected = true;
}

void RlRuleSnapCardBase::ExecuteSnappingDragMove(const Evt& evt) {
    if (CardNear(evt.m_Pos) != m_CardSnapped) ReleaseSnappedCard();
}

void RlRuleSnapCardBase::ReleaseSnappedCard() {
    UnmarkSnappedCard();
    ReleaseSnap();
}

void RlRuleSnapCardBase::UnmarkSnappedCard() {
    if (m_CardSnapped) m_CardSnapped->m_IsSnapSelected = false;
}

}  // namespace rules
