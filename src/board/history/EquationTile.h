#pragma once

#include "engine/core/Geometry.h"

namespace engine {
class Texture;
}
namespace equation {
class CardLine;
}

namespace board {

// One band of the history panel: a past line at half size, its tick or cross, and a button to go back to it.
// Without a line it is a blank band. The panel says where it is each time it draws it.
class EquationTile {
public:
    static constexpr engine::Vector2 m_Zoom{0.5f, 0.5f};
    static constexpr float kHeight = 100;

    // A copy of `line` to be drawn in one row, whatever the board looks like and whatever is still moving on it.
    static equation::CardLine* CopyInRow(const equation::CardLine& line);
    // Where a line must have its origin, at `m_Zoom`, to stand on a tile with this centre.
    static engine::Vector2 LineOrigin(engine::Vector2 centre);
    // Draws such a copy, which takes no part in the game.
    static void DrawRow(equation::CardLine& row, engine::Vector2 zoom, engine::Vector2 origin);
    static engine::Rect ReturnButtonRect(engine::Vector2 centre);

    void Mark(bool isRight);
    // Answers whether the return button was pressed.
    bool Draw(engine::Vector2 centre) const;

    int m_MyIndex = 0;
    equation::CardLine* m_Eqt = nullptr;
    int m_Place = 0;  // of the line's stored copy in the undo stack
    const engine::Texture* m_TxtResult = nullptr;
    bool m_Checked = false;
    bool m_AllowRedo = true;
    bool m_ShowEqt = true;
};

}  // namespace board
