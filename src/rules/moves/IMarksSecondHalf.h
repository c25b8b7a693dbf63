#pragma once

#include "engine/core/Geometry.h"
#include "equation/cards/CardFwd.h"

namespace rules {

// A move that, while it is half done, waits for a deck card at a marking that is no card of the equation.
class IMarksSecondHalf {
public:
    virtual const equation::Card* CardToBring() const = 0;
    // The top left corner of a card that lies on the marking.
    virtual engine::Vector2 MarkedPlace() const = 0;

protected:
    ~IMarksSecondHalf() = default;
};

}  // namespace rules
