#pragma once

#include "actions/Stopwatch.h"
#include "board/animations/ActionCardBase.h"
#include "engine/core/Geometry.h"

namespace board {

// Moves and zooms a card evenly, from where it is at the start, in a given time.
// While one is in the manager's own list the card counts as moving.
// It plays once: started again after its end it does nothing. So does one without a card.
class ActionCardZoom : public ActionCardBase {
public:
    ActionCardZoom(equation::Card* card, engine::Vector2 position, engine::Vector2 zoom, float seconds);
    // About the card's centre, for a floating card or a term.
    ActionCardZoom(equation::Card* card, engine::Vector2 zoom, float seconds);

    void StartAction() override;
    bool DoAction() override;
    void ToTheEnd() override;

    engine::Vector2 m_PosToGo;
    engine::Vector2 m_ZoomToGo;
    float m_TimeLength;
    bool m_DoAction;  // False once it has arrived.

private:
    engine::Vector2 m_PosStart;
    engine::Vector2 m_ZoomStart;
    actions::Stopwatch m_Clock;
};

// Pumps a card between its own zoom and another, over and over, for a given time.
// The card ends at the zoom it had when the action was made.
class ActionCardShaking : public ActionCardBase {
public:
    ActionCardShaking(equation::Card* card, engine::Vector2 zoom, float secondsOneWay, float seconds);

    void StartAction() override { m_Clock.Restart(); }
    bool DoAction() override;

private:
    engine::Vector2 m_RestZoom;
    engine::Vector2 m_FarZoom;
    float m_SecondsOneWay;
    float m_TimeLength;
    actions::Stopwatch m_Clock;
};

// For the actions that do nothing without a card: answers whether there is one, and logs it when there is not.
bool HasCardToMove(const equation::Card* card);

}  // namespace board
