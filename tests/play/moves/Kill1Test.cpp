/*
 * Plays the removal of a factor 1 by tap or swipe. A swipe also has to point the right way, and it
 * competes with rules that react to where the card lands. Tests on several cases restart one table
 * and compare the line, the moves and what is left on the board.
 */
#include <gtest/gtest.h>

#include "play/support/MoveTable.h"

namespace test {
namespace {

using engine::Vector2;

TEST(Kill1, ATapRemovesAFactorOneWhileItsNeighboursStayInPlace) {
    MoveTable table{{"1*a*x = 2", "Kill1"}};
    const Vector2 boxPlace = table.At("x");

    table.Film("Kill1", [&] { table.Tap("1"); });

    EXPECT_EQ(table.Equation(), "a*x = 2");
    EXPECT_EQ(table.Moves(), 1);
    EXPECT_EQ(table.TakeSounds(), (Sounds{"A_Kill1"}));
    // The x may shift a little when the 1 goes, but by less than 20 units.
    EXPECT_LT(Distance(table.At("x"), boxPlace), 20);
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(Kill1, TakesOnlyAOneThatItsProductCanSpare) {
    // A 1 can go as a lone divisor or beside another factor: 1*1/x becomes 1/x. For 1/x itself the
    // line reads the same afterwards, yet a move is counted. A 1 that is a term of a sum stays,
    // and so does -1.
    const struct {
        const char* before;
        const char* tapped;
        const char* after;
        int moves;
    } cases[] = {
        {"x/1 = 2", "1", "x = 2", 1},       {"1*1/x = 2", "1", "1/x = 2", 1},  {"1/x = 2", "1", "1/x = 2", 1},
        {"x + 1 = 2", "1", "x + 1 = 2", 0}, {"-1*x = 2", "-1", "-1*x = 2", 0},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [before, tapped, after, moves] : cases) {
        SCOPED_TRACE(before);
        table.Start({before, "Kill1"});
        table.Tap(tapped);
        EXPECT_EQ(table.Equation(), after);
        EXPECT_EQ(table.Moves(), moves);
        EXPECT_EQ(table.Leftovers(), "");
    }
}

TEST(Kill1, ASwipeRemovesItUnlessItGoesDownOrOutOfTheProduct) {
    // Positive y points down. What counts is whether the swipe heads for a neighbour: in a*1*x the
    // swipe {35, 35} goes towards x and is accepted despite its downward part, while in 1*x the
    // swipe {-35, -35} leaves the product on the left and is refused.
    const struct {
        const char* before;
        Vector2 swipe;
        const char* after;  // none: refused
    } cases[] = {
        {"a*1*x = 2", {50, 0}, "a*x = 2"}, {"a*1*x = 2", {0, -50}, "a*x = 2"}, {"a*1*x = 2", {35, 35}, "a*x = 2"},
        {"x*1 = 2", {-50, 0}, "x = 2"},    {"x*1 = 2", {50, 0}, nullptr},      {"1*x = 2", {-35, -35}, nullptr},
        {"a*1*x = 2", {0, 50}, nullptr},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [before, swipe, after] : cases) {
        SCOPED_TRACE(testing::Message() << before << " swiped by " << swipe);
        table.Start({before, "Kill1"});
        table.Flick("1", swipe);
        EXPECT_EQ(table.Equation(), after ? after : before);
        EXPECT_EQ(table.Leftovers(), "");

        // The line is stored while the 1 is still sliding; that must not become a step of its own.
        table.Undo();
        EXPECT_EQ(table.Equation(), before);
    }
}

TEST(Kill1, ASwipeMayGoUpAndOutOfTheProduct) {
    MoveTable table{{"a*1*x = 2", "Kill1 ChangeSide"}};
    // At 140 upwards the card goes far beyond its neighbours, and with ChangeSide loaded the swipe
    // must still end as a plain removal.
    table.Flick("1", {0, -140});
    EXPECT_EQ(table.Equation(), "a*x = 2");
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(Kill1, ASwipeWinsOverASnapButASlowDragDoesNot) {
    MoveTable table{{"x = 1*a/1", "Kill1 XDivX"}};
    // The swipe ends exactly on the other 1, where XDivX could match the pair, so speed alone
    // decides between the two rules.
    table.Flick("1#2", table.At("1") - table.At("1#2"));
    EXPECT_EQ(table.Equation(), "x = 1*a");
    EXPECT_EQ(table.TakeSounds().back(), "A_Kill1");

    table.Undo();
    // The same way at drag speed now lets XDivX win, which its own sound shows.
    table.Drag("1#2", "1");
    EXPECT_EQ(table.TakeSounds().back(), "Rule_a_by_a");
}

}  // namespace
}  // namespace test
