/*
 * Fills ? holes with a dropped deck card or a tapped denominator, through rules that the tests add
 * to the tool's lists by hand.
 */
#include <gtest/gtest.h>

#include "play/support/MoveTable.h"
#include "rules/RuleRegistry.h"

namespace test {
namespace {

using rules::RuleName;
using rules::RuleRegistry;

TEST(FillHoles, ADeckCardFillsTheHoleThatItIsDroppedOn) {
    const auto rule = RuleRegistry::Make(RuleName::kDeckToHole);
    MoveTable table{{"x + ? = ?", "", "3"}};
    // The list takes a bare pointer, so the rule is declared before the table and outlives it.
    table.Rules().m_ToolMgr.m_ToolNormal.m_LRuleDrag.push_back(rule.get());

    table.Drag("deck:3", "x");
    table.Drag("deck:3", "right:?");

    EXPECT_EQ(table.Equation(), "x + ? = 3");
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(FillHoles, ATappedDenominatorFillsAllHoles) {
    const auto rule = RuleRegistry::Make(RuleName::kDenoToCardHole);
    MoveTable table{{"x/a + b/? = ?"}};
    table.Rules().m_ToolMgr.m_ToolNormal.m_LRuleClic.push_back(rule.get());

    // The x is no denominator and fills nothing; the a then fills both holes at once.
    table.Tap("x");
    table.Tap("a");

    EXPECT_EQ(table.Equation(), "x/a + b/a = a");
}

}  // namespace
}  // namespace test
