#pragma once

#include "engine/tasks/Task.h"

namespace engine {

// Goes on when a frame ends that may take its time, because nobody sees the picture stand: none of it has changed for a
// while, or a new scene takes the place of the old one. After so many seconds it goes on in any case.
// For what can wait that long and keeps the program waiting in its turn, as a slow disk does for a tenth of a second.
[[nodiscard]] Task<> StillMoment(float mostSeconds = 1);

// From whoever loads a scene: this frame's picture has nothing in common with the last one.
void ExpectNewPicture();

}  // namespace engine
