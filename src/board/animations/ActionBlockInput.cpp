/*
 * Keeps one shared count of pending blocks: making an action adds one, stepping it takes one away,
 * and input is blocked while the count is above 0. Both changes are reported to DebugManager under
 * the action's numbered name. The two Force functions set the count directly, without a report.
 */
#include "board/animations/ActionBlockInput.h"

#include <algorithm>

#include <fmt/format.h>

#include "engine/core/Logger.h"
#include "engine/core/StaticReset.h"
#include "gui/debug/DebugManager.h"

namespace board {

namespace {

const engine::Logger logger{"ActionBlockInput"};

struct Blocks {
    int m_ActiveBlockInputCount = 0;
    int m_DebugNextID = 1;
};

Blocks blocks;
const engine::StaticReset reset{[] { blocks = {}; }};

}  // namespace

// The block holds from construction, not from the start, so an action still waiting in a queue
// already blocks.
ActionBlockInput::ActionBlockInput(std::string_view name) : m_Name(fmt::format("{}-{}", name, blocks.m_DebugNextID++)) {
    ++blocks.m_ActiveBlockInputCount;
    NotifyBlockInput();
    logger.Debug("ActionBlockInput create {0}: {1}", m_Name, blocks.m_ActiveBlockInputCount);
}

bool ActionBlockInput::IsBlockedInput() {
    return blocks.m_ActiveBlockInputCount > 0;
}

void ActionBlockInput::ForceBlockInput() {
    // A count of 0 becomes 1, while 3 stays 3, so pending actions keep their share.
    blocks.m_ActiveBlockInputCount = std::max(blocks.m_ActiveBlockInputCount, 1);
}

void ActionBlockInput::ForceUnblockInput() {
    blocks.m_ActiveBlockInputCount = 0;
}

bool ActionBlockInput::DoAction() {
    logger.Debug("ActionBlockInput DoAction Start {0}: {1} Block? {2}", m_Name, blocks.m_ActiveBlockInputCount,
                 IsBlockedInput());
    // Below zero when the blocks were lifted by force while this one was pending.
    if (--blocks.m_ActiveBlockInputCount < 0) {
        logger.Error("Invalid BlockInput count = {0}", blocks.m_ActiveBlockInputCount);
        ForceUnblockInput();
    }
    NotifyBlockInput();
    // The action is over after a single step.
    return false;
}

void ActionBlockInput::NotifyBlockInput() const {
    gui::DebugManager::NotifyBlockInput(IsBlockedInput(), m_Name);
}

}  // namespace board
