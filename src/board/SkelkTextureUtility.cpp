/*
 * Fills the shared picture names for one chapter; index 0 gives "L1_01" to "L1_09" and then
 * "L1_010" for the tenth.
 */
#include "board/SkelkTextureUtility.h"

#include <fmt/format.h>

#include "engine/core/StaticReset.h"

namespace board {

namespace {

const engine::StaticReset reset{[] { SkelkTextureUtility::skelkTextureNames = {}; }};

}  // namespace

void SkelkTextureUtility::SetChapter(int chapterIndex) {
    int number = 0;
    for (std::string& name : skelkTextureNames) {
        name = fmt::format("L{}_0{}", chapterIndex + 1, ++number);
    }
}

}  // namespace board
