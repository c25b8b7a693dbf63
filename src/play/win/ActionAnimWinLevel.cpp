/*
 * Flies the card to the middle, then holds it for 1.5 seconds. The card must be set before
 * StartAction, and DoAction answers false when the rest is over.
 */
#include "play/win/ActionAnimWinLevel.h"

#include "play/win/ActionAnimWinSousLevel.h"

namespace play {
namespace {

constexpr float kSecondsOfRest = 1.5f;

}  // namespace

void ActionAnimWinLevel::StartAction() {
    m_ActionGoto.emplace(m_Card, MiddleOfScreenFor(*m_Card), kBoxSpeed);
    m_State = State::Goto;
}

bool ActionAnimWinLevel::DoAction() {
    if (m_State == State::Explose) return !m_StartExplosion.Reached(kSecondsOfRest);
    // The rest is timed from the arrival, not from the start.
    if (!m_ActionGoto->DoAction()) {
        m_State = State::Explose;
        m_StartExplosion.Restart();
    }
    return true;
}

}  // namespace play
