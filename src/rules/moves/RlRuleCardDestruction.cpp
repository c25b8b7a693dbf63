/*
 * Removes cards from the equation, either by a tap while the static switch is on or as a list
 * through ApplyRule, which doesn't look at the switch.
 */
#include "rules/moves/RlRuleCardDestruction.h"

#include "engine/core/StaticReset.h"
#include "rules/moves/Move.h"

namespace rules {

using namespace board;
using namespace equation;

namespace {

const engine::StaticReset reset{[] { RlRuleCardDestruction::m_CardDestructionActivated = false; }};
const RuleRegistration<RlRuleCardDestruction> registration{RuleName::kCardDestruction};

}  // namespace

bool RlRuleCardDestruction::CanExecute(const Evt&, Card* card) {
    return m_CardDestructionActivated && (LevelFunc::CardIsOnLeftBoard(card) || LevelFunc::CardIsOnRightBoard(card));
}

void RlRuleCardDestruction::ExecuteClic(const Evt&, Card* card) {
    DestroyOrRespawn(card);
}

void RlRuleCardDestruction::ApplyRule(const CardList& cards, Forced forced) {
    for (Card* card : cards) {
        if (forced == Forced::Yes) {
            // Carried out directly instead of through the running actions, so it is done before
            // the next card's turn.
            ActionCardDestroy{card}.DoAction();
        } else {
            DestroyOrRespawn(card);
        }
    }
    // One refresh after the loop serves the whole list.
    StartAction(actions::Make<ActionRefreshBoard>());
}

}  // namespace rules
