#include "levels/LevelTypeUtility.h"

#include "engine/core/StaticReset.h"
#include "levels/LevelPrototype.h"

namespace levels {
namespace {

const engine::StaticReset reset{[] { LevelTypeUtility::levelType = LevelTypeUtility::LevelType::Game; }};

}  // namespace

LevelTypeUtility::LevelType LevelTypeUtility::TypeFor(const LevelPrototype& level) {
    const bool isHelped = level.m_Guidance || level.m_HistoryMode == LevelPrototype::HistoryMode::NextLineCorrection;
    return isHelped ? LevelType::Game : LevelType::GameNoHelp;
}

}  // namespace levels
