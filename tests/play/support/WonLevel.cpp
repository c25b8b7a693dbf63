/*
 * Sets up a level that is already won: it counts the given number of moves, has the result
 * computed from them, and drops the sounds made so far, so that a test hears only what comes
 * afterwards.
 */
#include "play/support/WonLevel.h"

#include "board/SkelkTextureUtility.h"
#include "engine/container/Container.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"

namespace test {

using namespace engine;

WonLevel::WonLevel(const LevelText& level, int moves, BenchSettings settings) : MoveTable(level, settings) {
    SceneObject::Create("Camera").AddComponent<Camera>();
    board::SkelkTextureUtility::SetChapter(0);
    for (int move = 0; move < moves; ++move) board::RunningLevel::AddAMove();
    result.ComputeResult();
    TakeSounds();
}

gui::AppStatusManager& WonLevel::Status() const {
    return Scenes::Kept().FindContainer()->Resolve<gui::AppStatusManager>();
}

}  // namespace test
