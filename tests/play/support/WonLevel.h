#pragma once

#include "gui/app/AppStatusManager.h"

#include "play/LevelResult.h"
#include "play/support/MoveTable.h"

namespace test {

// A level whose equation is solved from the start, scored as if that had taken `moves` moves.
// Its scene has a camera, so that screen pictures are drawn, and the first chapter is open.
class WonLevel : public MoveTable {
public:
    explicit WonLevel(const LevelText& level, int moves = 0, BenchSettings settings = {});

    gui::AppStatusManager& Status() const;
    const engine::DrawList& Drawn() { return Bench().Drawn(); }

    play::LevelResult result{Level()};
};

}  // namespace test
