#pragma once

#include <optional>

#include "actions/Stopwatch.h"
#include "board/animations/ActionCardBase.h"
#include "board/animations/ActionCardZoom.h"
#include "engine/core/Geometry.h"

namespace board {

// Turns a card over: it narrows to a sliver, becomes its opposite half-way, and widens again.
// Meanwhile a capsule keeps its place in its group. A card in no group turns about its centre, wherever that is moved.
class ActionCardTurn : public ActionCardBase {
public:
    ActionCardTurn(equation::Card* card, float seconds) : ActionCardBase(card), m_TimeLength(seconds) {}

    // Stops at once and gives the card its place back, with whichever face it has by then.
    void CancelAction();
    // Gives the card its place back, and goes on turning it there.
    void DestroyCapsule();

    void StartAction() override;
    bool DoAction() override;

    bool m_IsCardTurned = false;
    bool m_IsActionFinished = false;

private:
    void StartHalf(engine::Vector2 position, engine::Vector2 zoom);
    bool StepHalf();

    float m_TimeLength;
    bool m_IsLoose = false;
    engine::Vector2 m_FullZoom{1, 1};
    equation::CardCapsule* m_Capsule = nullptr;
    std::optional<ActionCardZoom> m_Half;  // Narrowing, then widening.
};

// Spirals a card into the middle of another, from where the two are when the action is made.
// It aims as if the card were at half size: zoom it alongside.
class ActionCardTurnAround : public ActionCardScript {
public:
    ActionCardTurnAround(equation::Card* card, equation::Card* pivot, float seconds);

    void StartAction() override;

private:
    bool Step() override;

    equation::Card* m_CardPivot;
    float m_Duration;
    float m_Radius;
    float m_RadiusLostPerStep;
    float m_Angle;  // Radians.
    actions::Stopwatch m_Clock;
};

// Rotates a card about its centre: it either tilts to an angle and stays there,
// or spins ever faster for a while and then snaps upright. Degrees turn clockwise.
class ActionCardRotation : public ActionCardScript {
public:
    // A tilt.
    ActionCardRotation(equation::Card* card, float endDegrees);
    // A spin.
    ActionCardRotation(equation::Card* card, float degreesPerStep, float seconds);

    void StartAction() override;
    void EndAction() override;

private:
    bool Step() override { return m_EndDegree ? StepTilt() : StepSpin(); }
    bool StepTilt();
    bool StepSpin();

    std::optional<float> m_EndDegree;  // None for a spin.
    float m_Speed;
    float m_Duration = 0;
    actions::Stopwatch m_Clock;
};

}  // namespace board
