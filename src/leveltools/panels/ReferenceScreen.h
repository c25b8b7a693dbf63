#pragma once

#include "engine/core/Geometry.h"

namespace leveltools {

// The panels of the level designers' tools are laid out on 1024 x 768 units, and don't fit a wider screen.
// While a tool's screen holds one of these, it keeps that shape, between side bars in a wider window.
class ReferenceScreen {
public:
    ReferenceScreen();
    ReferenceScreen(const ReferenceScreen&) = delete;
    ~ReferenceScreen();
};

// From those units to device pixels.
engine::Rect OnScreen(const engine::Rect& rect);

}  // namespace leveltools
