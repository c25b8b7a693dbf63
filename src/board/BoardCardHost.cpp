#include "board/BoardCardHost.h"

#include <algorithm>

#include "actions/ActionManager.h"
#include "board/RunningLevel.h"
#include "board/animations/ActionCardBase.h"
#include "board/animations/ActionCardTurn.h"
#include "board/brackets/Bracket.h"
#include "levels/LevelPrototype.h"

namespace board {

using namespace equation;

void BoardCardHost::Install() {
    static BoardCardHost host;
    CardHost::Install(&host);
}

bool BoardCardHost::IsFloating(const Card& card) const {
    const RunningLevel* level = RunningLevel::instance;
    return level && std::ranges::find(level->m_LCardInde, &card) != level->m_LCardInde.end();
}

bool BoardCardHost::IsZooming(const Card& card) const {
    return RunningLevel::instance && board::IsZooming(RunningLevel::instance->Actions(), &card);
}

bool BoardCardHost::IsInLine() const {
    return Board::m_Instance ? Board::m_Instance->m_IsInLine : CardHost::IsInLine();
}

bool BoardCardHost::ShowsEqualSign() const {
    return CardLineList::m_ShowEqual;
}

engine::Vector2 BoardCardHost::EqualSignPos() const {
    return Board::m_Instance ? Board::m_Instance->m_EqualSignPos : CardHost::EqualSignPos();
}

CardType BoardCardHost::PreferredCardType() const {
    const RunningLevel* level = RunningLevel::instance;
    return level && level->levelPrototype ? level->levelPrototype->m_PreferedCardType : CardHost::PreferredCardType();
}

std::shared_ptr<SumBracket> BoardCardHost::MakeBracket(CardGroupAdd& sum) {
    return std::make_shared<Bracket>(&sum);
}

void BoardCardHost::SpiralInto(Card& card, Card& pivot, float seconds) {
    if (RunningLevel* level = RunningLevel::instance) {
        level->Actions().Add(actions::Make<ActionCardTurnAround>(&card, &pivot, seconds));
    }
}

}  // namespace board
