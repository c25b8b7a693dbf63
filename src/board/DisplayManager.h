#pragma once

#include <vector>

#include "engine/core/Geometry.h"

namespace equation {
class CardLine;
}

namespace board {

class RunningLevel;

enum class Placement { Animated, Immediate };

// Puts the terms of an equation in their places on the current Board, or says where they will go.
// Every layout, a predicted one too, leaves each side's zoom in Board; the manager itself keeps
// nothing from one layout to the next, so whoever needs one makes one.
class DisplayManager {
public:
    // Without a level, for thumbnails: there is nothing to animate with, so cards go at once.
    DisplayManager() = default;
    explicit DisplayManager(RunningLevel& level) : levelController(&level) {}

    // Nudges the live line's terms apart and onto their boards, shrinking a crowded side.
    void FullBoardProcess() const;
    // Lines each side up in one row that fits its board.
    void InlineProcess(equation::CardLine& line, Placement placement) const;

    // Fills m_DplMgrComputedRect and m_DplMgrComputedZoom of every card of `line` with what the
    // running level's next layout will give it. No card moves.
    static void ComputeEquationRect(equation::CardLine& line);
    // Shows a line that was laid out in rows centred in `rect`, smaller if that is low.
    static void PlaceEquationInRect(equation::CardLine& line, const engine::Rect& rect);
    // The emptiest point of `area`: farthest from its edges and from all `obstacles`.
    static engine::Vector2 FindFurtherPosition(const engine::Rect& area, const std::vector<engine::Rect>& obstacles);
    // The larger of the horizontal and the vertical gap; inside, minus the depth.
    static float SquareDist(engine::Vector2 point, const engine::Rect& rect);

private:
    RunningLevel* levelController = nullptr;
};

}  // namespace board
