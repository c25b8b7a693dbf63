#include "levels/LevelTypeUtility.h"

#include "engine/core/StaticReset.h"
#include "levels/LevelPrototype.h"

namespace levels {
namespace {

const engine::StaticReset reset{[] { LevelTypeUtility::levelType = LevelTypeUtility::LevelType::Game; }};

}  // namespace

LevelTypeUtility::LevelType LevelTypeUtility::TypeFor(const LevelPrototype& level) {
    using enum LevelPrototype::HistoryMode;
    // The other modes have no finish button, so their panel could never end the level.
    const bool canBeFinished = level.m_HistoryMode == NextLineNoCorrection || level.m_HistoryMode == NoHelp;
    return !level.IsGuided() && canBeFinished ? LevelType::GameNoHelp : LevelType::Game;
}

}  // namespace levels
