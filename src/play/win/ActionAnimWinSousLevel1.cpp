/*
 * Runs the ending as a chain of states that OnGUI advances by at most one a pass: the card flies
 * to the middle, the other terms follow it there, and it chews. The later actions are built only
 * when their state is reached, then polled with DoAction until it answers false. StartAction has
 * to come first, because the initial state, Wait, ends the animation at once.
 */
#include "play/win/ActionAnimWinSousLevel1.h"

#include "actions/Compose.h"
#include "board/RunningLevel.h"
#include "equation/cards/CardGroupAdd.h"
#include "equation/cards/CardLine.h"

namespace play {

using namespace actions;
using namespace board;
using namespace equation;

namespace {

constexpr float kSecondsBetweenFlights = 0.1f;

}  // namespace

void ActionAnimWinSousLevel1::StartAction() {
    m_ActionGoto = CreateAnimGoToCenter(m_Card);
    m_State = State::Goto;
    CardLineList::m_ShowEqual = false;
}

bool ActionAnimWinSousLevel1::OnGUI() {
    switch (m_State) {
    case State::Goto:
        if (!m_ActionGoto->DoAction()) m_State = State::FirstWait;
        break;
    case State::FirstWait:
        m_ActionAttractFood = CreateActionAttractFood();
        m_ActionAttractFood->StartAction();
        m_State = State::AttractFood;
        break;
    case State::AttractFood:
        if (m_ActionAttractFood->DoAction()) break;
        m_ActionBlurp = CreateActionBlurp(m_Card);
        m_ActionBlurp->StartAction();
        m_State = State::Eat;
        break;
    case State::Eat:
        if (!m_ActionBlurp->DoAction()) m_State = State::Wait;
        break;
    case State::Wait: return false;
    }
    return true;
}

ActionPtr ActionAnimWinSousLevel1::CreateActionAttractFood() const {
    const auto flights = Parallel();
    float delay = 0;
    for (const CardGroupAdd* side : RunningLevel::instance->GetEqtLine()->Sides()) {
        for (Card* term : side->GetLCardInGroup()) {
            if (term == m_Card) continue;
            // Raised before use and never reset between sides, so terms leave at 0.1 s, 0.2 s, 0.3
            // s and so on across the whole line.
            delay += kSecondsBetweenFlights;
            flights->AddAction(Serie({Wait(delay), CreateAnimGoToCenterCurb(term)}));
        }
    }
    return flights;
}

}  // namespace play
