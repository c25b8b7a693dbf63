#pragma once

#include "engine/core/Geometry.h"

namespace equation {
class CardLine;
}

// For an equation that is only looked at, away from the table. A board must have been started.
namespace board {

// Puts the terms of each side in one row.
void LineUp(equation::CardLine& line);
// Draws such a line in the middle of `row`, so small that no card sticks out at its ends, or further above or below
// that middle than `room`. Both are in reference units.
void DrawInRow(equation::CardLine& line, const engine::Rect& row, float room);

}  // namespace board
