/*
 * Plays rules that slice cards away with a quick diagonal swipe. One removes any card; the other
 * removes two terms that balance each other, either finding the partner itself or waiting for a
 * second swipe. The rules are objects of the tests, added by hand to the tool's drag list.
 */
#include <gtest/gtest.h>

#include "play/support/KeepsSolution.h"
#include "rules/moves/RlRuleNinja.h"

namespace test {
namespace {

using rules::RlRuleNinja2Sides;

constexpr engine::Vector2 kSlash{60, 60};

void Offer(MoveTable& table, rules::RlRuleBase& rule) {
    // Only the address is stored, so the callers declare the rule before the table and it lives
    // longer.
    table.Rules().m_ToolMgr.m_ToolNormal.m_LRuleDrag.push_back(&rule);
}

TEST(Ninja, RemovesTheCardOfADiagonalSwipeOnly) {
    rules::RlRuleNinja rule;
    MoveTable table{{"x + a = b"}};
    Offer(table, rule);

    // Each gesture lacks one condition: the first is quick but level, the second diagonal but
    // slow.
    table.Flick("a", {80, 0});
    table.Drag("a", table.At("a") + kSlash);
    EXPECT_EQ(table.Equation(), "x + a = b");

    table.Flick("a", kSlash);
    table.Flick("b", kSlash);
    // Slicing the only term of a side leaves a 0 there.
    EXPECT_EQ(table.Equation(), "x = 0");
    EXPECT_EQ(table.Moves(), 2);
}

TEST(Ninja2Sides, RemovesTwoTermsThatLeaveTheSolutionAsItIs) {
    // On one side the partner must be the opposite term, across the equals sign the same one. So x
    // + a = a loses both, but x - a = a is refused. A factor takes its whole product along, as in
    // 2*a - 2*a.
    const struct {
        const char* before;
        const char* after;  // none: refused
    } cases[] = {
        {"x + a + -a = a", "x = a"},     {"x + a = a", "x = 0"}, {"x = a + -a", "x = 0"},
        {"x + 2*a - 2*a = b", "x = b"},  {"x - a = a", nullptr}, {"x + a/b + b/a = c", nullptr},
        {"2*(x + a) + -a = b", nullptr},
    };
    RlRuleNinja2Sides rule;
    rule.m_IsAutomatic = true;
    MoveTable table{{"x = 1"}};
    Offer(table, rule);
    for (const auto& [before, after] : cases) {
        SCOPED_TRACE(before);
        table.Start({before});
        ExpectSoundMove(table, [&] { table.Flick("a", kSlash); });
        EXPECT_EQ(table.Equation(), after ? after : before);
        // Both removed terms count, so one swipe makes two moves.
        EXPECT_EQ(table.Moves(), after ? 2 : 0);
    }
}

TEST(Ninja2Sides, ByHandMarksTheFirstTermAndWaitsForItsPartner) {
    RlRuleNinja2Sides rule;
    MoveTable table{{"x + a = a + -a"}};
    Offer(table, rule);

    table.Flick("left:a", kSlash);
    EXPECT_TRUE(RlRuleNinja2Sides::m_IsFirstCardSwiped);
    EXPECT_TRUE(table.Shows("Images/Fx/halo4"));

    // Across the equals sign -a is no match for a. The Abort does not end the waiting, as the next
    // swipe still completes the pair.
    table.Flick("-a", kSlash);
    EXPECT_EQ(table.TakeSounds(), Sounds{"Abort"});

    table.Flick("right:a", kSlash);
    EXPECT_EQ(table.Equation(), "x = -a");
    EXPECT_FALSE(RlRuleNinja2Sides::m_IsFirstCardSwiped);
    EXPECT_EQ(table.Leftovers(), "");
}

}  // namespace
}  // namespace test
