#pragma once

#include <array>
#include <cstddef>

#include "actions/ActionBase.h"
#include "engine/core/Geometry.h"

namespace equation {
class CardLine;
}

namespace board {

class HistoryShutter;

// Draws a frame around the player's answer as a hand with a marker pen would: four strokes, clockwise,
// each quickest in its middle. The frame stays when it is done, and gives way to the shutter as the board does.
class ActionEncircleEq : public actions::ActionBase {
public:
    ActionEncircleEq(const equation::CardLine& line, const HistoryShutter& shutter);

    bool DoAction() override;
    bool OnGUI() override;

private:
    struct Stroke {
        engine::Vector2 start;
        engine::Vector2 direction;
        float length = 0;
        float drawn = 0;
    };

    void Extend(Stroke& stroke);

    const HistoryShutter& m_Shutter;
    std::array<Stroke, 4> m_Strokes;
    std::size_t m_ActualIndex = 0;
    float m_Speed = 0;
    float m_PauseTimer = 0;
};

}  // namespace board
