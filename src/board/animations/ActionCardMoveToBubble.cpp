/*
 * Swaps a card of the equation for a copy in a bubble and covers the change with a flying ghost.
 * StartAction does the whole swap at once: it adds a hidden copy to the bubble, takes the original
 * out of its parent and floats the ghost at the drop point. Step then waits, and flies the ghost
 * to the copy's place. EndAction shows the copy and drops the ghost, so it must follow
 * StartAction, which sets both.
 */
#include "board/animations/ActionCardMoveToBubble.h"

#include "board/animations/FloatingCards.h"
#include "equation/cards/CardGroupAdd.h"
#include "equation/cards/CardGroupMult.h"

namespace board {

using namespace equation;

namespace {

constexpr float kFlightSpeed = 300;

}  // namespace

ActionCardMoveToBubble::ActionCardMoveToBubble(Card* card, CardGroupAdd* bubble, engine::Vector2 dropCentre,
                                               Flight flight, bool sign)
    : ActionCardScript(Is<CardGroupMult>(card->parent) ? card->parent : card),
      m_GpAdd(bubble),
      m_Position(dropCentre),
      m_Flight(flight),
      m_IsPositiv(sign) {}

void ActionCardMoveToBubble::StartAction() {
    // Skip leaves out the linger and the flight only; the swap below is made either way.
    m_DoAction = m_Flight == Flight::Play;
    m_Linger.StartAction();

    m_CardInBubble = ShownCopy(m_Card);
    m_Hidden = HideCards(m_CardInBubble);
    m_GpAdd->Add(m_CardInBubble, m_IsPositiv);
    m_GpAdd->ComputeLocal();
    m_GpAdd->ComputeGlobal({1, 1}, {0, 0});

    m_Card->SetPhantom(true);
    if (m_Card->parent) m_Card->parent->RemoveChild(m_Card);

    m_Ghost = ShownCopy(m_Card);
    m_Ghost->SetPhantom(true);
    m_Ghost->MoveToCoordinates(m_Position);
    Float(m_Ghost);
}

bool ActionCardMoveToBubble::Step() {
    if (m_ActCdZoom) return m_ActCdZoom->DoAction();
    if (m_Linger.DoAction()) return true;

    // Only now has the bubble settled round its new card.
    const engine::Vector2 place = m_CardInBubble->GetGlobalPos();
    // The time follows from the distance, so the speed is the same for near and far drops: 150
    // units take 0.5 s.
    const float seconds = Distance(m_Ghost->GetGlobalPos(), place) / kFlightSpeed;
    m_ActCdZoom.emplace(m_Ghost, place, m_CardInBubble->m_ZG2, seconds);
    m_ActCdZoom->StartAction();
    return true;
}

void ActionCardMoveToBubble::EndAction() {
    ShowCards(m_Hidden);
    Unfloat(m_Ghost);
}

}  // namespace board
