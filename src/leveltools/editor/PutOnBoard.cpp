#include "leveltools/editor/PutOnBoard.h"

#include "play/LevelController.h"
#include "play/LevelText.h"

namespace leveltools {

void PutOnBoard(play::LevelController& level, equation::CardLine* line) {
    play::SpreadOut(*line);
    level.m_EqtLineList.ReplaceLiveLine(line);
    // Also gives each side its own board.
    level.RefitTable();
}

}  // namespace leveltools
