#include "board/animations/TreeEdits.h"

#include "engine/core/LogManager.h"
#include "equation/cards/CardGroupAdd.h"
#include "equation/cards/CardLine.h"

namespace board {

using namespace equation;

namespace {

void AppendAt(CardGroupAdd* sum, Card* card, bool sign, engine::Vector2 where) {
    card->m_WL2.SetPosition(where);
    ActionAddToGroup::AddToSide(card, sum, sign);
}

}  // namespace

void ActionAddToGroup::AddToSide(Card* card, Card* side, bool sign) {
    auto* sum = As<CardGroupAdd>(side);
    if (!sum) return;
    sum->Add(card, sign);
    card->ComputeZoomAndWhereGlobal();
}

bool ActionCardAddToBoard::DoAction() {
    const CardLine* line = LevelFunc::GetEqtLine();
    AppendAt(m_Side == LevelFunc::Side::Left ? line->LeftSideGroupAdd() : line->RightSideGroupAdd(), m_Card,
             m_IsPositiv, m_Where);
    return false;
}

bool ActionCardAddToBubble::DoAction() {
    AppendAt(m_McgaBubble, m_Card, m_IsPositiv, m_Where);
    return false;
}

bool ActionAddToGroup::DoAction() {
    m_Group->Add(m_Card, m_IsPositiv);
    return false;
}

bool ActionCardReplace::DoAction() {
    if (!m_Card->parent) {
        engine::LogManager::getLogger<ActionCardReplace>(engine::Logger::Level::Error).Debug("Replace impossible");
        return false;
    }
    m_NewCard->m_WL2.SetPosition(m_Card->m_WL2.Position());
    m_NewCard->m_ZL2 = m_Card->m_ZL2;
    m_Card->parent->ReplaceChild(m_Card, m_NewCard);
    return false;
}

bool ActionCardReplaceOnBoard::DoAction() {
    auto* group = As<CardGroup>(m_ReplacedCard->parent);
    if (!group) return false;
    group->ReplaceChild(m_ReplacedCard, m_Card);
    m_Card->m_WL2 = m_ReplacedCard->m_WL2;
    m_Card->m_ZL2 = m_ReplacedCard->m_ZL2;

    if (group->CountLevel() > Card::m_BoardLevel && group->Count() == 1) {
        Card* last = group->Get(0);
        last->m_WL2.SetPosition(group->m_WL2.Position());
        group->parent->ReplaceChild(group, last);
    }
    return false;
}

bool ActionCardDestroy::DoAction() {
    Card* parent = m_Card->parent;
    if (!parent) {
        engine::LogManager::getLogger<ActionCardDestroy>(engine::Logger::Level::Error).Debug("Destroy impossible");
        return false;
    }
    if (LevelFunc::IsCardBubbleBracket(parent) && Cast<CardGroup>(parent)->Count() == 1) parent->m_CanSimplify = true;
    parent->RemoveChild(m_Card);
    return false;
}

}  // namespace board
