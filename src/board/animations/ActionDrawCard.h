#pragma once

#include <vector>

#include "actions/ActionBase.h"
#include "actions/PosTarget.h"
#include "actions/Stopwatch.h"
#include "engine/core/Geometry.h"
#include "equation/cards/CardFwd.h"

namespace board {

// Draws a card that is neither on the board nor floating, along key frames, for a while.
// It ends in stepping or in drawing; EndAction ends it early.
class ActionDrawCard : public actions::ActionBase {
public:
    ActionDrawCard(equation::Card* card, engine::Vector2 position, engine::Vector2 zoom, float seconds)
        : ActionDrawCard(card, position, position, zoom, seconds) {}
    ActionDrawCard(equation::Card* card, engine::Vector2 start, engine::Vector2 end, engine::Vector2 zoom,
                   float seconds);

    void StartAction() override;
    bool DoAction() override;
    bool OnGUI() override;
    void EndAction() override { m_Card = nullptr; }

    equation::Card* m_Card;
    // A caller may put in its own.
    std::vector<actions::PosTarget> m_LPosTarget;

private:
    bool IsOver() const { return !m_Card || m_Clock.Reached(m_HowLong); }
    void TakePose();

    float m_HowLong;
    float m_Alpha = 1;
    actions::Stopwatch m_Clock;
};

}  // namespace board
