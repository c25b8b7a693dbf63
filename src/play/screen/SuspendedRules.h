#pragma once

#include <string_view>
#include <vector>

namespace play {

// Switches off the moves that could spoil a won equation, and remembers them in case an undo takes the win back.
// The start of a level sets all rules afresh, so one that is dropped meanwhile leaves nothing behind.
class SuspendedRules {
public:
    // Only the first call counts, until the rules are given back.
    void DisableRulesToShoot();
    // They come back as moves whose second half is left to the player.
    void ResetRulesStatus();

private:
    std::vector<std::string_view> m_WereActive;
    bool m_RulesShooted = false;
};

}  // namespace play
