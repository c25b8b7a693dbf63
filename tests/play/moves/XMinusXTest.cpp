/*
 * Drags a term onto its opposite in the same sum, where the pair becomes a 0. Whole drags check
 * the result, undo and the refusals. A drag held halfway checks how targets are marked, and a
 * level with card holes shows a ? in place of the 0.
 */
#include <gtest/gtest.h>

#include "play/support/MoveTable.h"

namespace test {
namespace {

TEST(XMinusX, CancelsACardAgainstItsOppositeWithASnapAndAPuff) {
    MoveTable table{{"x + a + -a = 2", "XMinusX"}};

    table.Film("XMinusX", [&] { table.Drag("a", "-a"); });

    EXPECT_EQ(table.Equation(), "x + 0 = 2");
    EXPECT_EQ(table.Moves(), 1);
    EXPECT_EQ(table.TakeSounds(), (Sounds{"A_SnapDetected_snap", "A_XmXTo0"}));
    EXPECT_EQ(table.avatarState, board::AvatarState::XminX);
    EXPECT_EQ(table.Leftovers(), "");

    table.Undo();
    EXPECT_EQ(table.Equation(), "x + a + -a = 2");
    EXPECT_EQ(table.Moves(), 0);
}

// What counts is the sign in the sum, not only the one on the card: in x - a + a the two a's
// cancel, but in x - a + -a both are negative. Terms on different sides don't pair, nor does a
// term with a factor inside a product.
TEST(XMinusX, TakesOnlyTermsOfOneSumThatAddUpToZero) {
    const struct {
        const char* before;
        const char* from;
        const char* to;
        const char* after;  // none: refused
    } cases[] = {
        {"x = 3 + -3", "-3", "3", "x = 0"},
        {"x = (a + -a + b)", "a", "-a", "x = (0 + b)"},
        {"x - a + a = 1", "a", "a#2", "x + 0 = 1"},
        {"x - a + -a = 1", "a", "-a", nullptr},
        {"x + a + a = 1", "a", "a#2", nullptr},
        {"x + a = -a", "a", "-a", nullptr},
        {"x + a + 2*-a = 1", "a", "-a", nullptr},
        {"2*a - 2*a = x", "a", "a#2", nullptr},
        // There is an opposite, so the rule is in the drag; but the finger goes to another one.
        {"a + -a + 2*(-a + 1) = x", "a", "-a#2", nullptr},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [before, from, to, after] : cases) {
        SCOPED_TRACE(before);
        table.Start({before, "XMinusX"});
        table.Drag(from, to);
        EXPECT_EQ(table.Equation(), after ? after : before);
        EXPECT_EQ(table.Moves(), after ? 1 : 0);
        EXPECT_EQ(table.Leftovers(), "");
    }
}

TEST(XMinusX, MarksAllOppositesAndHoldsTheOneUnderTheFinger) {
    MoveTable table{{"a + -a + -a = x", "XMinusX"}};

    table.Press("a");
    table.MoveTo("-a");
    // Checked with the finger still down: every opposite is marked as possible, but only the one
    // under the finger is selected, and the selection moves along with it.
    EXPECT_TRUE(table.CardAt("-a")->m_IsSnapSelected);
    EXPECT_TRUE(table.CardAt("-a#2")->m_IsSnapPossible);

    table.MoveTo("-a#2");
    EXPECT_FALSE(table.CardAt("-a")->m_IsSnapSelected);
    EXPECT_TRUE(table.CardAt("-a#2")->m_IsSnapSelected);

    table.Release();
    table.Settle();
    // The 0 stands where the chosen target was, so the first -a is left in front of it.
    EXPECT_EQ(table.Equation(), "-a + 0 = x");
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(XMinusX, LeavesAHoleWhereThePlayerWorksResultsOut) {
    MoveTable table{{
        .equation = "x + 3 + -3 = 2",
        .rules = "XMinusX",
        .inLine = true,
        .adjust = [](auto& level) { level.m_CardHoleMode = true; },
    }};
    table.Drag("3", "-3");
    EXPECT_EQ(table.Equation(), "x + ? = 2");
}

}  // namespace
}  // namespace test
