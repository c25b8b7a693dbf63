/*
 * Registers a reset that puts the tools' shared state back to its empty start.
 */
#include "levels/LevelTools.h"

#include "engine/core/StaticReset.h"

namespace levels {
namespace {

const engine::StaticReset reset{[] {
    LevelTools::m_CurrentChapter.clear();
    LevelTools::m_LvlPtoEdition.reset();
    LevelTools::Next = {};
}};

}  // namespace
}  // namespace levels
