/*
 * Drives a group's sign zoom from a sine of the clock, then resets zoom and colour.
 */
#include "board/animations/ActionAnimSign.h"

#include <cmath>

#include "equation/cards/CardGroup.h"

namespace board {

void ActionAnimSign::StartAction() {
    m_Clock.Restart();
    m_DoAction = m_GP != nullptr;
}

bool ActionAnimSign::Step() {
    // With a group zoom of 1 the factor swings between 1.9 and 3.1.
    m_GP->m_ZoomSignFactor = 1 + m_GP->m_ZG2.x * (1.5f + 0.6f * std::sin(10 * m_Clock.Elapsed()));
    return !m_Clock.Reached(m_Duration);
}

void ActionAnimSign::EndAction() {
    if (!m_GP) return;
    m_GP->m_SignColor = engine::Color::Black();
    m_GP->m_ZoomSignFactor = 1;
}

}  // namespace board
