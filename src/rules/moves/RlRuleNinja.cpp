/*
 * Removes cards that the player cuts with a diagonal swipe, either any card or only two terms that
 * cancel out. CanExecute stores the card, and ExecuteDragEnd passes it to the virtual ExecuteClic
 * once the swipe proves diagonal. For pairs, ExecuteClic removes both terms if the partner is
 * known; otherwise it enters non-auto mode, and the next CanExecute supplies the partner.
 */
#include "rules/moves/RlRuleNinja.h"

#include <algorithm>

#include "engine/core/StaticReset.h"
#include "equation/catalogue/DrawPicture.h"
#include "gui/math/GeometryUtility.h"
#include "rules/moves/Factors.h"
#include "rules/moves/Move.h"

namespace rules {

using namespace actions;
using namespace board;
using namespace equation;
using gui::MouseController;

namespace {

const RuleRegistration<RlRuleNinja> ninja{RuleName::kNinja};
const RuleRegistration<RlRuleNinja2Sides> ninja2Sides{RuleName::kNinja2Sides};
const engine::StaticReset reset{[] { RlRuleNinja2Sides::m_IsFirstCardSwiped = false; }};

constexpr float kMarkZoom = 1.5f;

// The term that the card is, or is a factor of. None inside a bracket and off the board.
Card* SlashedTerm(Card* card) {
    if (!card) return nullptr;
    Card* term = TermOf(card);
    return LevelFunc::CardIsOnTopOfBoard(term) ? term : nullptr;
}

// Signs count as part of the terms: x and -x on one side qualify, and so do x and x on opposite
// sides, but not x and x on one side.
bool CanLeaveTogether(Card* first, Card* second) {
    using enum Card::ComparedAbsoluteValue;
    const auto relation = CardGroupAdd::CompareTerms({!IsSubtracted(first), first}, {!IsSubtracted(second), second});
    return first != second && relation == (first->parent == second->parent ? OppositeSign : SameSign);
}

// An opposite on its own side comes before a twin on the other.
Card* FindPartner(Card* term) {
    auto sides = LevelFunc::GetEqtLine()->Sides();
    // With the term's own side in front, the first match found is the preferred one.
    if (term->parent != sides.front()) std::ranges::reverse(sides);
    for (const CardGroupAdd* side : sides) {
        for (Card* other : side->GetLCardInGroup()) {
            if (CanLeaveTogether(term, other)) return other;
        }
    }
    return nullptr;
}

}  // namespace

bool RlRuleNinja::CanExecute(const Evt&, Card* card) {
    // A null card leaves the last one in place, and ExecuteDragEnd relies on that member instead
    // of its own argument.
    if (card) m_Card = card;
    return card != nullptr;
}

bool RlRuleNinja::ExecuteDragEnd(const Evt& evt, Card*) {
    if (!m_Card || !MouseController::HasSwipeTiming(evt)) return false;
    if (MouseController::m_SwipeType != MouseController::SwipeType::Diagonal) return false;
    ExecuteClic(evt, m_Card);
    StartAction(Make<ActionRefreshBoard>());
    return true;
}

void RlRuleNinja::ExecuteClic(const Evt&, Card* card) {
    DestroyOrRespawn(card);
}

bool RlRuleNinja2Sides::CanExecute(const Evt&, Card* card) {
    Card* term = SlashedTerm(card);
    if (!term) return false;

    // A term is already held, so this one can only be its partner.
    if (m_Card) {
        if (m_IsAutomatic || !CanLeaveTogether(m_Card, term)) return false;
        m_OtherCard = term;
        return true;
    }

    Card* partner = FindPartner(term);
    if (!partner) return false;
    m_Card = term;
    // Null here makes ExecuteClic mark the term instead of removing a pair.
    m_OtherCard = m_IsAutomatic ? partner : nullptr;
    return true;
}

void RlRuleNinja2Sides::ExecuteClic(const Evt&, Card*) {
    if (!m_Card) return;
    if (m_OtherCard) return ExecuteRule();
    Manager().SetNonAutoMode(this);
    m_IsFirstCardSwiped = true;
}

bool RlRuleNinja2Sides::ExecuteNonAutoDragEnd(const Evt& evt, Card* card) {
    // Set before the swipe is checked, so a swipe that is not diagonal ends the wait too.
    m_IsNonAutoFinished = true;
    return ExecuteDragEnd(evt, card);
}

void RlRuleNinja2Sides::ExecuteRule() {
    m_IsFirstCardSwiped = false;
    // Neither of a pair is the last of its side, yet together they may empty it.
    const bool emptiesSide = m_Card->parent == m_OtherCard->parent && Cast<CardGroup>(m_Card->parent)->Count() == 2;
    // For example, x - x = 5 becomes 0 = 5.
    if (emptiesSide) StartAction(RespawnZero(m_OtherCard));
    DestroyOrRespawn(m_Card);
    DestroyOrRespawn(m_OtherCard);
}

void RlRuleNinja2Sides::GUIDrawGauffre() {
    if (!m_Card) return;
    DrawPicture(gui::GeometryUtility::ZoomRect(m_Card->m_WG2, kMarkZoom), CardElementString::m_TexSnapSelected);
}

void RlRuleNinja2Sides::Abort() {
    RlRuleBase::Abort();
    // A term left here would make the next CanExecute look for its partner.
    m_Card = m_OtherCard = nullptr;
    m_IsFirstCardSwiped = false;
}

}  // namespace rules
