#pragma once

#include <string>
#include <string_view>

#include "actions/ActionBase.h"

namespace board {

// Keeps the player's gestures out until a move's animations have played.
// It blocks from the moment it is made, and unblocks in its one step: put it after the animations in their series.
// Blocks are counted, for the whole process; one that is dropped unplayed blocks until ForceUnblockInput.
class ActionBlockInput : public actions::ActionBase {
public:
    explicit ActionBlockInput(std::string_view name);

    static bool IsBlockedInput();
    static bool IsUnblockedInput() { return !IsBlockedInput(); }

    // Blocks, unless something does already.
    static void ForceBlockInput();
    // Lifts all blocks.
    static void ForceUnblockInput();

    bool DoAction() override;

private:
    void NotifyBlockInput() const;

    std::string m_Name;
};

}  // namespace board
