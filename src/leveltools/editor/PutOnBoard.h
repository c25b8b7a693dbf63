#pragma once

#include "equation/cards/CardFwd.h"

namespace play {
class LevelController;
}

namespace leveltools {

// Makes a line live that no player has moved, such as a solver's: its terms have no places yet, and are spread out.
void PutOnBoard(play::LevelController& level, equation::CardLine* line);

}  // namespace leveltools
