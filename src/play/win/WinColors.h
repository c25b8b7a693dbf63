#pragma once

#include "engine/core/Color.h"

namespace play {

// The inks in which a win is praised and a card refused.
inline constexpr engine::Color kPraiseColor{0.117f, 0.301f, 0.341f, 1};
inline constexpr engine::Color kDisgustColor{0.161f, 0.039f, 0.239f, 1};

}  // namespace play
