/*
 * Offers the unarmoured brackets among a term's siblings as snap targets, then moves the term into
 * the one it is dropped on. CanExecute fills the target list, and ExecuteSnappingDragEnd relies on
 * the target found from it. The board changes only once both cards prove free to move.
 */
#include "rules/moves/RlRuleMoveToBubble.h"

#include "board/brackets/CardFuncBracket.h"
#include "engine/core/StaticReset.h"
#include "gui/math/GeometryUtility.h"
#include "rules/moves/Carrying.h"
#include "rules/moves/Move.h"

namespace rules {

using namespace actions;
using namespace board;
using namespace equation;

namespace {

constexpr float kMarginAroundBubble = gui::AppStatusManager::CardSize / 4;

const engine::StaticReset reset{[] { RlRuleMoveToBubble::m_FirstMoveToBubbleDoneTuto = false; }};
const RuleRegistration<RlRuleMoveToBubble> registration{RuleName::kMoveToBubble};

}  // namespace

bool RlRuleMoveToBubble::CanExecute(const Evt&, Card* card) {
    StartSnapTarget();
    const auto* sum = card ? As<CardGroupAdd>(card->parent) : nullptr;
    if (!sum || Is<CardElementBubble>(card)) return false;

    for (Card* term : sum->GetLCardInGroup()) {
        // The cast gives null for a term that is no sum, so Bracket::Of has to cope with null
        // here.
        const Bracket* bracket = Bracket::Of(As<CardGroupAdd>(term));
        if (term == card || !bracket || bracket->IsArmored()) continue;
        RegisterSnapTarget(gui::GeometryUtility::ExpandRect(term->m_WG2, kMarginAroundBubble), term);
    }
    return !m_LSnapTarget.empty();
}

bool RlRuleMoveToBubble::ExecuteSnappingDragEnd(const Evt& evt, Card*) {
    auto* bubble = Cast<CardGroupAdd>(m_RSTFound->m_AssociatedCard);
    // Must stay ahead of AddAMove and the bracket's removal, so that a refused drop costs nothing
    // and changes nothing.
    if (!IsFreeToMove(m_CardStart) || !IsFreeToMove(bubble)) return false;

    if (LevelFunc::IsCardBubbleBracket(m_CardStart)) {
        AddAMove();
        // Marks the sum as burst, so its terms can dissolve into the bubble's at a later
        // simplification. Dropping a bracket thus counts two moves, a plain term one.
        m_CardStart->m_CanSimplify = true;
        CardFuncBracket::GetInstance().RemoveBracket(Bracket::Of(Cast<CardGroupAdd>(m_CardStart)));
    }
    StartAction(Serie({
        Make<ActionCardMoveToBubble>(m_CardStart, bubble, evt.m_Pos, ActionCardMoveToBubble::Flight::Play,
                                     SignKeepingWorth(m_CardStart, bubble)),
        Make<ActionRefreshBoard>(),
    }));
    AddAMove();
    m_FirstMoveToBubbleDoneTuto = true;
    return true;
}

}  // namespace rules
