/*
 * Changes a card's zoom over time, either once to a target place and zoom or back and forth around
 * its own zoom. Both actions interpolate from saved values by elapsed time instead of adding up
 * steps, so they do not drift and finish exactly on their end values. ActionCardZoom needs
 * StartAction first, which saves where the card is.
 */
#include "board/animations/ActionCardZoom.h"

#include <cmath>

#include "engine/core/Log.h"
#include "equation/cards/Card.h"

namespace board {

using namespace engine;
using equation::Card;

namespace {

Vector2 CornerKeepingCentre(const Card* card, Vector2 zoom) {
    // With the centre at 100, a width of 80 and a zoom of 0.5, the corner lies at 80. The null
    // test is needed here because this runs before the constructor it feeds can check the card.
    return card ? card->m_WG2.Center() - Scale(zoom, card->m_WL2.Size()) / 2 : Vector2{};
}

}  // namespace

bool HasCardToMove(const Card* card) {
    if (!card) Log::Info("ActionCardZoom Card is Null");
    return card != nullptr;
}

ActionCardZoom::ActionCardZoom(Card* card, Vector2 position, Vector2 zoom, float seconds)
    : ActionCardBase(card),
      m_PosToGo(position),
      m_ZoomToGo(zoom),
      m_TimeLength(seconds),
      m_DoAction(HasCardToMove(card)) {}

ActionCardZoom::ActionCardZoom(Card* card, Vector2 zoom, float seconds)
    : ActionCardZoom(card, CornerKeepingCentre(card, zoom), zoom, seconds) {}

void ActionCardZoom::StartAction() {
    if (!m_Card) return;
    m_Clock.Restart();
    m_PosStart = m_Card->m_WL2.Position();
    m_ZoomStart = m_Card->m_ZL2;
}

bool ActionCardZoom::DoAction() {
    if (!m_Card || !m_DoAction) return false;
    const float progress = m_Clock.Progress(m_TimeLength);
    if (progress >= 1) {
        ToTheEnd();
        return false;
    }
    m_Card->m_WL2.SetPosition(Lerp(m_PosStart, m_PosToGo, progress));
    m_Card->m_ZL2 = Lerp(m_ZoomStart, m_ZoomToGo, progress);
    return true;
}

void ActionCardZoom::ToTheEnd() {
    if (!m_Card) return;
    m_Card->m_WL2.SetPosition(m_PosToGo);
    m_Card->m_ZL2 = m_ZoomToGo;
    // Makes later steps return false at once, also when the end was forced before the time was up.
    m_DoAction = false;
}

ActionCardShaking::ActionCardShaking(Card* card, Vector2 zoom, float secondsOneWay, float seconds)
    : ActionCardBase(card),
      m_RestZoom(card->m_ZL2),
      m_FarZoom(zoom),
      m_SecondsOneWay(secondsOneWay),
      m_TimeLength(seconds) {}

bool ActionCardShaking::DoAction() {
    if (m_Clock.Reached(m_TimeLength)) {
        m_Card->m_ZL2 = m_RestZoom;
        return false;
    }
    // Runs from 0 to 2, one unit for each way. With 0.2 s one way, 0.3 s gives 1.5, which is
    // half-way back to the rest zoom. A one-way time of zero gives 0 and keeps the card at rest.
    const float ways = Repeat(DivideOr(m_Clock.Elapsed(), m_SecondsOneWay, 0), 2);
    m_Card->m_ZL2 = Lerp(m_FarZoom, m_RestZoom, std::abs(ways - 1));
    return true;
}

}  // namespace board
