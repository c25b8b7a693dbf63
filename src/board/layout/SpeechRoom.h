#pragma once

#include "engine/core/Geometry.h"

namespace board {

// Where a speech bubble of that size, with its tail in the middle of its lower edge, covers no card of the running
// level and is as near to the speaker as can be: over the speaker's top left corner, if there is room.
// Below the speaker it is mirrored, which its negative height says. In reference units, and wholly on the screen.
engine::Rect FindRoomForSpeech(const engine::Rect& speaker, engine::Vector2 size);

}  // namespace board
