#pragma once

#include <string>

#include "engine/core/Geometry.h"
#include "equation/cards/CardFwd.h"

namespace equation {

// One term of a side as a level keeps it: its expression text and its place on the board.
struct StringPos {
    std::string m_Txt;
    engine::Vector2 m_Pos{};
    bool m_IsPositiv = true;  // the sign that reading the text reports
    Card* m_Meeb = nullptr;   // the card itself; valid only as long as its arena
};

}  // namespace equation
