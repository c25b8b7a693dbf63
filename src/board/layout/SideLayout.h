#pragma once

#include <vector>

#include "engine/core/Geometry.h"
#include "equation/cards/CardFwd.h"

namespace board {

// Where the terms of one side belong, and how large. All share the zoom.
struct SideLayout {
    struct Term {
        equation::Card* card = nullptr;
        engine::Rect rect;
    };

    std::vector<Term> terms;
    float zoom = 1;
};

enum class RowAlign { Left, Centre, Right };

// Starts from where the terms are and from the side's last `zoom`, and nudges them a unit at a time apart and onto
// `board`. While some card is pushed from two sides all shrink a little, but to no specks; when none is, they grow
// back. One call moves a card at most 200 units and shrinks it at most by a fifth, unless that leaves it under one of
// the `buttons`. These push too, and never move.
SideLayout LayOutFreely(const equation::CardGroupAdd& side, const engine::Rect& board, float zoom,
                        const std::vector<engine::Rect>& buttons = {});

// One row across the middle of `board`, shrunk to its width if need be. An empty side keeps `zoom`.
SideLayout LayOutInRow(const equation::CardGroupAdd& side, const engine::Rect& board, float zoom, RowAlign align);

// Shrinks each term that is higher than a row may be, about its corner and in its own shape.
void Line_RestrainOnY(SideLayout& layout, float maxLineY = 240);

}  // namespace board
