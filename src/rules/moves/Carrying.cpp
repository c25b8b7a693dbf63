/*
 * Serves moves that carry a card within the equation: a check of the card at the release, an
 * action start that takes its first step at once, and a reorder that animates copies while the
 * real cards change order.
 */
#include "rules/moves/Carrying.h"

#include "rules/moves/Move.h"

namespace rules {

using namespace actions;
using namespace board;
using namespace equation;

namespace {

constexpr float kReorderSpeed = 200;

}  // namespace

bool IsFreeToMove(const Card* card) {
    const auto* group = As<CardGroup>(card);
    if (Is<CardCapsule>(card) || (group && group->CountCard(CardClass::Capsule) > 0)) return false;
    const CardLine* line = LevelFunc::GetEqtLine();
    return line->LeftSideGroupAdd()->ContainCardRecurs(card) || line->RightSideGroupAdd()->ContainCardRecurs(card);
}

void StartAndStep(const ActionPtr& action) {
    ActionManager& running = RunningLevel::instance->Actions();
    running.Add(action);
    if (!action->DoAction()) running.Remove(action);
}

void ReorderInGroup(Card* card, int index) {
    auto* group = Cast<CardGroup>(card->parent);
    const Card* underFinger = RlRuleMgr::Instance().m_CardDrag;
    // Runs before the group changes, so that each copy sets out from its card's old place.
    for (Card* member : group->GetLCardInGroup()) {
        Card* flyer = CopyOnScreen(member);
        flyer->ShowCard(true);
        if (member == card && underFinger) flyer->m_WG2.SetPosition(underFinger->GetGlobalPos());
        RunningLevel::instance->Actions().Add(Make<ActionCardIndeGoToCard>(flyer, member, kReorderSpeed));
    }

    const int oldIndex = group->FindPositionOfCardInGroup(card);
    const bool sign = group->IsPositiv(oldIndex);
    group->RemoveChild(card);
    // `index` counts entries with the card still in, so it drops by one when the card leaves from
    // in front of it. In A B C D, moving B (1) to before D (3) adds it at 2: A C B D.
    group->Add(card, sign, index > oldIndex ? index - 1 : index);
}

}  // namespace rules
