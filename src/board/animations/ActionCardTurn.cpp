/*
 * Turns, spirals and rotates cards. The turn runs two ActionCardZoom halves one after the other,
 * with the change of face between them, and keeps the card either in a capsule or, when loose,
 * centred by its own correction. The spiral and the rotation advance by a fixed amount per step,
 * while their clocks only decide when the spiral and the spin end.
 */
#include "board/animations/ActionCardTurn.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Time.h"
#include "equation/cards/CardCapsule.h"
#include "equation/cards/CardGroup.h"

namespace board {

using namespace engine;
using namespace equation;

namespace {

constexpr Vector2 kEdgeOnZoom{0.1f, 1};

constexpr float kSpiralRadiansPerStep = 0.075f;
constexpr float kSpiralZoom = 0.5f;

constexpr float kTiltDegreesPerStep = 5;
constexpr float kSpinGainPerStep = 1.15f;

}  // namespace

void ActionCardTurn::StartAction() {
    m_IsLoose = !Is<CardGroup>(m_Card->parent);
    if (!m_IsLoose) m_Capsule = MakeCard<CardCapsule>(m_Card);
    m_FullZoom = m_Card->m_ZL2;
    // Narrowing alone would pull the card towards its left edge, so its corner moves to the middle
    // meanwhile: for a width of 80 and no m_DecalCardX, to x = 40.
    StartHalf({m_Card->m_WL2.width / 2 - static_cast<float>(m_Card->m_DecalCardX / 2), 0}, kEdgeOnZoom);
}

void ActionCardTurn::StartHalf(Vector2 position, Vector2 zoom) {
    m_Half.emplace(m_Card, position, Scale(zoom, m_FullZoom), m_TimeLength / 2);
    m_Half->StartAction();
}

bool ActionCardTurn::StepHalf() {
    if (!m_IsLoose) return m_Half->DoAction();

    // Read before and after the zoom step, since the size on screen changes in between. A card 80
    // wide at x = 100 has its centre at 140; at zoom 0.5 its corner goes to 120. The place the
    // zoom wrote is thereby overruled.
    const auto halfSize = [this] { return Scale(m_Card->m_WL2.Size(), m_Card->m_ZL2) / 2; };
    const Vector2 centre = m_Card->m_WL2.Position() + halfSize();
    const bool goesOn = m_Half->DoAction();
    m_Card->m_WL2.SetPosition(centre - halfSize());
    m_Card->ComputeGlobal({1, 1}, {});
    return goesOn;
}

bool ActionCardTurn::DoAction() {
    if (m_IsActionFinished) return false;
    if (StepHalf()) return true;
    if (m_IsCardTurned) {
        CancelAction();
        return false;
    }
    // The face changes while the card is at its narrowest, where the swap shows least. The second
    // half then goes back to the capsule's corner and the zoom saved at the start.
    m_Card->Turn();
    m_IsCardTurned = true;
    StartHalf({0, 0}, {1, 1});
    return true;
}

void ActionCardTurn::CancelAction() {
    DestroyCapsule();
    m_IsActionFinished = true;
}

void ActionCardTurn::DestroyCapsule() {
    // The pointer is cleared as it is used, so a later CancelAction does not destroy the capsule
    // again. A loose card has none.
    if (m_Capsule) std::exchange(m_Capsule, nullptr)->Destroy();
}

ActionCardTurnAround::ActionCardTurnAround(Card* card, Card* pivot, float seconds)
    : ActionCardScript(card), m_CardPivot(pivot), m_Duration(seconds) {
    const Vector2 offset = card->m_WL2.Position() - pivot->m_WL2.Position();
    const Vector2 direction = offset.Normalized();
    m_Radius = offset.Magnitude();
    // A radius of 200 over 2 s, in steps of 0.02 s, loses 2 per step. A duration of zero gives no
    // loss instead of a division by zero.
    m_RadiusLostPerStep = DivideOr(m_Radius, seconds, 0) * Time::FixedDeltaTime();
    m_Angle = std::atan2(direction.y, direction.x);
}

void ActionCardTurnAround::StartAction() {
    m_DoAction = true;
    m_Clock.Restart();
}

bool ActionCardTurnAround::Step() {
    if (m_Clock.Reached(m_Duration)) return false;
    m_Radius = std::max(m_Radius - m_RadiusLostPerStep, 0.0f);
    // The corner that centres the card on the pivot at half size: a card 80 wide starts 20 left of
    // the pivot's centre.
    const Vector2 centre = m_CardPivot->m_WL2.Center() - m_Card->m_WL2.Size() * kSpiralZoom / 2;
    m_Card->m_WL2.SetPosition(centre + Vector2{std::cos(m_Angle), std::sin(m_Angle)} * m_Radius);
    m_Angle += kSpiralRadiansPerStep;
    return true;
}

ActionCardRotation::ActionCardRotation(Card* card, float endDegrees)
    : ActionCardScript(card), m_EndDegree(endDegrees), m_Speed(std::copysign(kTiltDegreesPerStep, endDegrees)) {}

ActionCardRotation::ActionCardRotation(Card* card, float degreesPerStep, float seconds)
    : ActionCardScript(card), m_Speed(degreesPerStep), m_Duration(seconds) {}

void ActionCardRotation::StartAction() {
    m_DoAction = true;
    m_Clock.Restart();
    m_Card->m_ShowShadow = true;
}

bool ActionCardRotation::StepTilt() {
    float& angle = m_Card->m_RotationAngleDegree;
    const bool arrived = std::abs(angle) >= std::abs(*m_EndDegree);
    // The step after the limit is reached sets the exact angle: a tilt to 12 goes 5, 10, 15 and
    // then 12.
    angle = arrived ? *m_EndDegree : angle + m_Speed;
    return !arrived;
}

bool ActionCardRotation::StepSpin() {
    if (m_Clock.Passed(m_Duration)) return false;
    m_Card->m_RotationAngleDegree += m_Speed;
    // The gain compounds: a speed of 10 becomes 11.5, then about 13.2.
    m_Speed *= kSpinGainPerStep;
    return true;
}

void ActionCardRotation::EndAction() {
    if (!m_EndDegree) m_Card->m_RotationAngleDegree = 0;
    m_Card->m_ShowShadow = true;
}

}  // namespace board
