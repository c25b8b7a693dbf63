#include "rules/moves/RlRuleDeckToBubble.h"

#include "engine/core/StaticReset.h"
#include "gui/app/AudioManager.h"
#include "rules/moves/Move.h"

namespace rules {

using namespace actions;
using namespace board;
using namespace equation;

namespace {

constexpr std::size_t kMostBracketsInATerm = 10;

const engine::StaticReset reset{[] { RlRuleDeckToBubble::m_IsFirstBubbleCreatedTuto = false; }};
const RuleRegistration<RlRuleDeckToBubble> registration{RuleName::kDeckToBubble};

// It holds a copy, which leaves behind any animation that is still placing the term.
void WrapInBubble(const Card* term) {
    auto* bubble = MakeCard<CardGroupAdd>();
    bubble->m_CanSimplify = false;
    bubble->m_CardType = RlRuleMgr::PreferedCardType();
    bubble->CopyPosInfo(term);
    bubble->Add(ShownCopy(term));
    bubble->ComputeLocal();
    term->parent->ReplaceChild(term, bubble);
}

}  // namespace

bool RlRuleDeckToBubble::CanExecute(const Evt&, Card* card) {
    return Is<CardElementBubble>(card) && card->m_IsRecto && LevelFunc::CardIsOnDeck(card);
}

bool RlRuleDeckToBubble::ExecuteDragMoveFirstPass(const Evt& evt, TargetInfo& target) {
    Card* nearest = CardNear(evt.m_Pos);
    const bool isLeaf = Is<CardElementString>(nearest) && !Is<CardElementBubble>(nearest);
    return (isLeaf || Is<CardGroupMult>(nearest)) && LevelFunc::CardIsOnTopOfBoard(nearest) &&
           ClaimCardWithPriority(nearest, evt, target);
}

bool RlRuleDeckToBubble::ExecuteDragEnd(const Evt& evt, Card* card) {
    if (!Level().board.IsInBoard(evt.m_Pos)) {
        gui::AudioManager::PlayClip2D("Sons/SndEff_Abort");
        return false;
    }
    CreateFinalAction(card);
    return true;
}

bool RlRuleDeckToBubble::ExecuteSnappingDragEnd(const Evt&, Card*) {
    CreateFinalAction(m_CardSnapped);
    return true;
}

void RlRuleDeckToBubble::CreateFinalAction(Card* card) {
    AddAMove();
    if (Card* term = LevelFunc::GetParentOnBoard(card)) {
        if (term->CountCardWithBubbleBracket().size() >= kMostBracketsInATerm) return;
        WrapInBubble(term);
        m_IsFirstBubbleCreatedTuto = true;
    }
    StartAction(Serie({Sound("Sons/SndEff_Bubble_create"), Make<ActionRefreshBoard>()}));
}

}  // namespace rules
