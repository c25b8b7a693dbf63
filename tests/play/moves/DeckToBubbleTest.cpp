#include <gtest/gtest.h>

#include "play/support/MoveTable.h"
#include "rules/moves/RlRuleDeckToBubble.h"

namespace test {
namespace {

TEST(DeckToBubble, PutsABracketRoundATerm) {
    MoveTable table{{"x + a = b", "DeckToBubble DeckToAdd DeckToMult", "()"}};

    table.Film("DeckToBubble", [&] { table.Drag("deck:()", "a"); });

    EXPECT_EQ(table.Equation(), "x + (a) = b");
    EXPECT_EQ(table.Moves(), 1);
    EXPECT_EQ(table.TakeSounds(), (Sounds{"A_SnapDetected_snap", "Bubble_create"}));
    EXPECT_TRUE(rules::RlRuleDeckToBubble::m_IsFirstBubbleCreatedTuto);
    EXPECT_EQ(table.Leftovers(), "");

    table.Undo();
    EXPECT_EQ(table.Equation(), "x + a = b");
}

TEST(DeckToBubble, LiesWhollyOnTheScreenAlsoWhereNoMoveIsAllowed) {
    MoveTable table{{"x + a = b", "", "()"}};
    EXPECT_GE(table.CardAt("deck:()")->m_WG2.x, 0);
}

TEST(DeckToBubble, TakesTheWholeTermAndCountsEveryDropOnTheBoard) {
    const struct {
        const char* before;
        Spot onto;
        const char* after;
        int moves;
    } cases[] = {
        {"3*x = b", "x", "(3*x) = b", 1},
        {"x - 2*(a + b) = d", "a", "x - (2*(a + b)) = d", 1},
        {"(((((((((x))))))))) = b", "x", "((((((((((x)))))))))) = b", 1},
        {"((((((((((x)))))))))) = b", "x", "((((((((((x)))))))))) = b", 1},
        {"x = b", engine::Vector2{300, 450}, "x = b", 1},
        {"x = b", engine::Vector2{60, 740}, "x = b", 0},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [before, onto, after, moves] : cases) {
        SCOPED_TRACE(before);
        table.Start({before, "DeckToBubble", "()"});
        table.Drag("deck:()", onto);
        EXPECT_EQ(table.Equation(), after);
        EXPECT_EQ(table.Moves(), moves);
        EXPECT_EQ(table.Leftovers(), "");
    }
}

TEST(DeckToBubble, WrapsAZeroThatIsStillSwallowingItsProduct) {
    MoveTable table{{"x = 0*a*b", "Kill0 DeckToBubble"}};
    table.Bench().Tap(table.At("0"));
    table.Bench().RunFor(0.3f);
    ASSERT_TRUE(table.CardAt("0")->m_InputCardBlocked);
    table.Press("deck:()");
    table.MoveTo("0");
    table.Release();
    table.Settle();
    EXPECT_EQ(table.Equation(), "x = (0)");
    EXPECT_EQ(table.Leftovers(), "");
}

}  // namespace
}  // namespace test
