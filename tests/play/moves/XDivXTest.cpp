/*
 * Drags a denominator onto its like in the numerator, which then becomes a 1 while the denominator
 * disappears. The first three tests play this on a table, including refusals and the warning about
 * the last boxes. The last one calls the rule's comparison directly on terms.
 */
#include <gtest/gtest.h>

#include "equation/support/Lines.h"
#include "play/support/MoveTable.h"
#include "rules/moves/RlRuleXDivX.h"

namespace test {
namespace {

TEST(XDivX, TurnsTheNumeratorIntoAOne) {
    MoveTable table{{"3*x/3 = 2", "XDivX"}};

    table.Film("XDivX", [&] { table.Drag("3#2", "3"); });

    EXPECT_EQ(table.Equation(), "1*x = 2");
    EXPECT_EQ(table.Moves(), 1);
    EXPECT_EQ(table.TakeSounds(), (Sounds{"A_SnapDetected_snap", "Rule_a_by_a"}));
    EXPECT_EQ(table.Leftovers(), "");

    table.Undo();
    EXPECT_EQ(table.Equation(), "3*x/3 = 2");
}

// In a*b/c*b the second b is below, so it may go onto the first. Refused are the way down from
// numerator to denominator, a pair with unlike signs, and a pair from two different fractions. x/x
// + x is allowed because an x remains.
TEST(XDivX, TakesOnlyADenominatorOntoItsLikeInTheSameProduct) {
    const struct {
        const char* before;
        const char* from;
        const char* to;
        const char* after;  // none: refused
    } cases[] = {
        {"x = a/a", "a#2", "a", "x = 1"},         {"x = a*b/c*b", "b#2", "b", "x = a*1/c"},
        {"x/x + x = 2", "x#2", "x", "1 + x = 2"}, {"x = a/a", "a", "a#2", nullptr},
        {"x = -a/a", "a", "-a", nullptr},         {"x = a/b + b/a", "b", "b#2", nullptr},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [before, from, to, after] : cases) {
        SCOPED_TRACE(before);
        table.Start({before, "XDivX"});
        table.Drag(from, to);
        EXPECT_EQ(table.Equation(), after ? after : before);
        EXPECT_EQ(table.Moves(), after ? 1 : 0);
        EXPECT_EQ(table.Leftovers(), "");
    }
}

TEST(XDivX, KeepsTheLastBoxesEvenWhenTheFingerIsOverANeighbour) {
    MoveTable table{{"3*x/x = 2", "XDivX"}};

    table.Drag("x#2", "x");
    // The snap comes first: the target is accepted, and only the release is refused.
    EXPECT_EQ(table.TakeSounds(), (Sounds{"A_SnapDetected_snap", "A_WrongSolution_tuer1"}));
    table.Drag("x#2", table.RightOf("3", -5));

    EXPECT_EQ(table.lastBoxWarnings, 2);
    EXPECT_EQ(table.Equation(), "3*x/x = 2");
    EXPECT_EQ(table.Moves(), 0);
    EXPECT_EQ(table.Leftovers(), "");
}

// A card equals its opposite, and the order of factors doesn't matter, but one turned factor makes
// products differ. A true here isn't enough for the move: -a/a is refused above.
TEST(XDivX, ComparesCardsAsTheyStand) {
    const struct {
        const char* first;
        const char* second;
        bool isLike;
    } cases[] = {
        {"C1", "C1", true},
        {"C1", "-C1", true},
        {"C1", "C2", false},
        {"mult(C1;C2)", "mult(C2;C1)", true},
        {"mult(C1;C2)", "mult(-C1;C2)", false},
        {"C1", "mult(N1;C1)", false},
    };
    const MoveTable table{{"x = 1"}};
    for (const auto& [first, second, isLike] : cases) {
        EXPECT_EQ(rules::RlRuleXDivX::IsSameOrOppositeValue(MakeTerm(first), MakeTerm(second)), isLike)
            << first << " and " << second;
    }
}

}  // namespace
}  // namespace test
