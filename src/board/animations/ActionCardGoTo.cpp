/*
 * Moves cards by rewriting their local place in each step. One flight measures what is left of the
 * way and takes a fixed stride; the flight onto a card and the hint interpolate from a start
 * place, so StartAction must run before their first step. The settling series wraps the flight
 * onto a card between hiding and showing the goal.
 */
#include "board/animations/ActionCardGoTo.h"

#include <cmath>

#include "actions/Compose.h"
#include "board/animations/ActionCardZoom.h"
#include "board/animations/FloatingCards.h"
#include "engine/core/Time.h"
#include "equation/cards/Card.h"

namespace board {

using namespace actions;
using namespace engine;
using equation::Card;

bool ActionCardGoTo::DoAction() {
    if (!m_DoAction) return false;
    const Vector2 toGo = m_PosToGo - m_Card->m_WL2.Position();
    const float stride = m_Speed * Time::FixedDeltaTime();
    // The last stride is cut short so that the card cannot overshoot and swing about the target.
    // At speed 300 and steps of 0.02 s the stride is 6, so a card 5 away is set right on the
    // point.
    if (toGo.Magnitude() <= stride) {
        m_Card->m_WL2.SetPosition(m_PosToGo);
        return false;
    }
    m_Card->m_WL2 = m_Card->m_WL2.Moved(toGo.Normalized() * stride);
    return true;
}

void ActionCardGoTo::ToTheEnd() {
    m_Card->m_WL2.SetPosition(m_PosToGo);
    m_DoAction = false;
}

ActionCardGoToCard::ActionCardGoToCard(Card* card, Card* goal, float speed)
    : ActionCardBase(card), m_CardGoal(goal), m_Speed(speed), m_DoAction(HasCardToMove(card)) {}

void ActionCardGoToCard::StartAction() {
    if (!m_Card) return;
    m_PosStart = m_Card->m_WL2.Position();
    m_ZoomStart = m_Card->m_ZL2;
    m_FactT = 0;
}

bool ActionCardGoToCard::DoAction() {
    constexpr float kCloseEnough = 0.01f;
    if (!m_DoAction) return false;
    const float distance = Distance(m_PosStart, m_CardGoal->GetGlobalPos());
    // The share grows by stride over distance: 6 units of 300 add 0.02. A goal almost at the start
    // place counts as reached, which also avoids dividing by zero.
    m_FactT = distance < kCloseEnough ? 1 : m_FactT + m_Speed / distance * Time::FixedDeltaTime();
    if (m_FactT >= 1) {
        ToTheEnd();
        return false;
    }
    m_Card->m_WL2.SetPosition(Lerp(m_PosStart, m_CardGoal->GetGlobalPos(), m_FactT));
    m_Card->m_ZL2 = Lerp(m_ZoomStart, m_CardGoal->m_ZG2, m_FactT);
    return true;
}

void ActionCardGoToCard::ToTheEnd() {
    if (!m_Card) return;
    m_Card->m_WL2.SetPosition(m_CardGoal->GetGlobalPos());
    m_Card->m_ZL2 = m_CardGoal->m_ZG2;
    m_DoAction = false;
}

ActionCardIndeGoToCard::ActionCardIndeGoToCard(Card* card, Card* goal, float speed) {
    if (!HasCardToMove(card)) return;
    Float(card);
    // The flight works in global coordinates, so the copy's local place and zoom take over its
    // global ones before the series begins.
    card->m_WL2.SetPosition(card->GetGlobalPos());
    card->m_ZL2 = card->m_ZG2;

    // Both calls share this list, so that exactly the cards hidden at the start are shown again
    // after the landing.
    const auto hidden = std::make_shared<equation::CardList>();
    AddAction(Call([goal, hidden] { *hidden = HideCards(goal); }));
    AddAction(Make<ActionCardGoToCard>(card, goal, speed));
    AddAction(Call([hidden] { ShowCards(*hidden); }));
    AddAction(Call([card] { Unfloat(card); }));
}

void ActionCardWantsToGo::StartAction() {
    m_PosStart = m_Card->m_WL2.Position();
    m_Clock.Restart();
}

bool ActionCardWantsToGo::DoAction() {
    constexpr float kSecondsOneWay = 0.5f;
    // Runs from 0 to 2 each second: 0.25 s gives 0.5 and a reach of 0.25 on the way out, 0.75 s
    // gives 1.5 and a reach of about 0.29 on the way back.
    const float ways = Repeat(m_Clock.Elapsed() / kSecondsOneWay, 2);
    // Fastest at the far point, as if the card bounced off it.
    const float reach = ways < 1 ? ways * ways : 1 - std::sqrt(ways - 1);
    m_Card->m_WL2.SetPosition(Lerp(m_PosStart, m_PosToGo, reach));
    return true;
}

void ActionCardWantsToGo::EndAction() {
    m_Card->m_WL2.SetPosition(m_PosStart);
}

}  // namespace board
