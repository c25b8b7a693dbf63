#include "board/layout/EquationInRow.h"

#include <algorithm>

#include "board/DisplayManager.h"
#include "equation/cards/CardGroupAdd.h"
#include "equation/cards/CardLine.h"
#include "gui/app/AppStatusManager.h"

namespace board {
namespace {

using namespace engine;
using namespace equation;

// How far the line's cards reach from `middle`, to either side and up or down.
Vector2 Reach(const CardLine& line, Vector2 middle) {
    Vector2 reach;
    for (const CardGroupAdd* side : line.Sides()) {
        for (const Rect& term : side->GetLRectVisible()) {
            reach.x = std::max({reach.x, middle.x - term.x, term.XMax() - middle.x});
            reach.y = std::max({reach.y, middle.y - term.y, term.YMax() - middle.y});
        }
    }
    return reach;
}

}  // namespace

void LineUp(CardLine& line) {
    line.m_IsInLine = true;
    line.ComputeEqtPosZoom({1, 1}, {});
    DisplayManager{}.InlineProcess(line, Placement::Immediate);
}

void DrawInRow(CardLine& line, const Rect& row, float room) {
    DisplayManager::PlaceEquationInRect(line, row);
    // Brackets in a fraction can be far taller than a row, and a crowded side longer than its board.
    const Vector2 reach = Reach(line, row.Center());
    if (const float excess = std::max(DivideOr(2 * reach.x, row.width, 0), DivideOr(reach.y, room, 0)); excess > 1) {
        const float height = 2 * gui::AppStatusManager::CardSize * line.m_ZG2.y / excess;
        DisplayManager::PlaceEquationInRect(line, Rect::Around(row.Center(), {row.width, height}));
    }
    line.DrawLine();
}

}  // namespace board
