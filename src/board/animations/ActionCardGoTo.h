#pragma once

#include "actions/ActionSerie.h"
#include "actions/Stopwatch.h"
#include "board/animations/ActionCardBase.h"
#include "engine/core/Geometry.h"

namespace board {

// Flies a card to a point at a constant speed, in reference units a second.
// The point may change on the way. At speed 0 the card never arrives.
class ActionCardGoTo : public ActionCardBase {
public:
    ActionCardGoTo(equation::Card* card, engine::Vector2 target, float speed)
        : ActionCardBase(card), m_PosToGo(target), m_Speed(speed) {}

    void SetTarget(engine::Vector2 target) { m_PosToGo = target; }

    bool DoAction() override;
    void ToTheEnd() override;

private:
    engine::Vector2 m_PosToGo;
    float m_Speed;
    bool m_DoAction = true;
};

// Flies a floating card onto another card at a constant speed, and takes on that one's zoom on the way.
// It follows a goal that moves. Without a card it does nothing.
class ActionCardGoToCard : public ActionCardBase {
public:
    ActionCardGoToCard(equation::Card* card, equation::Card* goal, float speed);

    void StartAction() override;
    bool DoAction() override;
    void ToTheEnd() override;

private:
    equation::Card* m_CardGoal;
    float m_Speed;
    bool m_DoAction;
    engine::Vector2 m_PosStart;
    engine::Vector2 m_ZoomStart;
    float m_FactT = 0;  // The share of the way that is done.
};

// Lets a dropped copy settle onto the card that takes its place on the board.
// The copy floats from the moment the action is made; the goal is hidden until the copy lands.
class ActionCardIndeGoToCard : public actions::ActionSerie {
public:
    ActionCardIndeGoToCard(equation::Card* card, equation::Card* goal, float speed);
};

// A hint: the card hops towards a point and falls back, once a second, until EndAction puts it home.
// It never ends by itself. Rules step it themselves and keep it out of the manager.
class ActionCardWantsToGo : public ActionCardBase {
public:
    ActionCardWantsToGo(equation::Card* card, engine::Vector2 target) : ActionCardBase(card), m_PosToGo(target) {}

    void StartAction() override;
    bool DoAction() override;
    void EndAction() override;

private:
    engine::Vector2 m_PosStart;
    engine::Vector2 m_PosToGo;
    actions::Stopwatch m_Clock;
};

}  // namespace board
