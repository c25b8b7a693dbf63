#pragma once

#include "engine/core/Geometry.h"

namespace board {

// Where a speech bubble of that size covers no card of the running level, and its tail can reach the speaker without
// crossing another: over the speaker's top left corner, or as near to that as there is room. In reference units, and
// wholly on the screen.
engine::Rect FindRoomForSpeech(const engine::Rect& speaker, engine::Vector2 size, float tailWidth);

}  // namespace board
