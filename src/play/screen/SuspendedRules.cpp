/*
 * Turns off a fixed list of rules in the global rule manager, and later turns on again just the
 * ones it found active.
 */
#include "play/screen/SuspendedRules.h"

#include <array>
#include <utility>

#include "rules/RlRuleMgr.h"
#include "rules/RuleName.h"

namespace play {

using rules::RlRuleMgr;
using rules::RuleName;

namespace {

constexpr std::array kRulesToShoot{
    RuleName::kChangeSide, RuleName::kAppears1,   RuleName::kDeckToAdd,  RuleName::kDeckToBubble,
    RuleName::kDeckToDiv,  RuleName::kDeckToMult, RuleName::kCreateAOnA,
};

}  // namespace

void SuspendedRules::DisableRulesToShoot() {
    if (std::exchange(m_RulesShooted, true)) return;
    RlRuleMgr& rules = RlRuleMgr::Instance();
    for (const std::string_view name : kRulesToShoot) {
        // A rule that was off already is not remembered, so an undo can't hand the player a move
        // that the level had not allowed.
        if (!rules.IsRulesActivated(name)) continue;
        m_WereActive.push_back(name);
        rules.SetRuleAttribute(name, false, false);
    }
}

void SuspendedRules::ResetRulesStatus() {
    for (const std::string_view name : m_WereActive) RlRuleMgr::Instance().SetRuleAttribute(name, true, false);
    *this = {};
}

}  // namespace play
