/*
 * Plays the move that multiplies or divides every term of a bracketed sum by a factor dropped on a
 * slot at the edge of its bracket. Each test writes an equation and rule names into a MoveTable,
 * moves cards that it finds by their written text, and reads back the equation, moves, sounds and
 * leftovers. Top slots multiply and bottom slots divide. m_PatchAnimFactoDev is a static flag
 * shared by all tables, so it has to be down again after a finished or broken-off move.
 */
#include <gtest/gtest.h>

#include "equation/support/Oracle.h"
#include "play/support/MoveTable.h"

namespace test {
namespace {

using equation::CardGroupMult;

constexpr const char* kTopSlot = "Anims/brackets/FactorizeAreaMult";
constexpr const char* kBottomSlot = "Anims/brackets/FactorizeAreaDiv";

TEST(Distribute, MultipliesEveryTermByAFactorDroppedOnTheSlot) {
    MoveTable table{{"a*(x + c) = 2", "Distribute3"}};

    // The drop point is worked out inside the recording, right before the drag, from where the
    // bracket stands at that moment.
    table.Film("Distribute", [&] { table.Drag("a", table.Above("(x + c)", 0)); });

    EXPECT_EQ(table.Equation(), "(a*x + a*c) = 2");
    EXPECT_EQ(table.Moves(), 1);
    EXPECT_EQ(table.TakeSounds(),
              (Sounds{"Factorization_door_open", "A_SnapDetected_snap", "Factorization_Anim_Distribution"}));
    EXPECT_EQ(table.Leftovers(), "");
    EXPECT_FALSE(CardGroupMult::m_PatchAnimFactoDev);

    table.Undo();
    EXPECT_EQ(table.Equation(), "a*(x + c) = 2");
    EXPECT_EQ(table.Moves(), 0);
}

TEST(Distribute, KeepsSignsAndRowsAndSoTheSolution) {
    enum Edge { Top, Bottom };
    // The factor goes into each term on its own side of the bar. In x/a*(b + c) both a and the
    // bracket are below it, so the result is x/(a*b + a*c), while (d/e + 2*x)/a puts a below both
    // terms and gives (d/e*a + 2*x/a). A minus between terms stays where it is: -3*(b - -c)
    // becomes (-3*b - -3*-c). The two refusals are a factor across the bar from its bracket and a
    // term that is only added to it.
    const struct {
        const char* before;
        const char* factor;
        const char* bracket;
        Edge edge;
        const char* after;  // none: refused
    } cases[] = {
        {"(x - c)/a = 2", "a", "(x - c)", Bottom, "(x/a - c/a) = 2"},
        {"x - -3*(b - -c) = 2", "-3", "(b - -c)", Top, "x - (-3*b - -3*-c) = 2"},
        {"a*(d/e + 2*x) = 1", "a", "(d/e + 2*x)", Top, "(a*d/e + a*2*x) = 1"},
        {"(d/e + 2*x)/a = 1", "a", "(d/e + 2*x)", Bottom, "(d/e*a + 2*x/a) = 1"},
        {"x/a*(b + c) = 1", "a", "(b + c)", Top, "x/(a*b + a*c) = 1"},
        {"2*a*(x + 1)/3 = 1", "a", "(x + 1)", Top, "2*(a*x + a*1)/3 = 1"},
        {"a*(b + (x + 1)) = 1", "a", "(b + (x + 1))", Top, "(a*b + a*(x + 1)) = 1"},
        {"[a + b]*(x + 1) = 1", "[a + b]", "(x + 1)", Top, "([a + b]*x + [a + b]*1) = 1"},
        {"(a + b)*(x + 1) = 1", "(a + b)", "(x + 1)", Top, "((a + b)*x + (a + b)*1) = 1"},
        {"a*(b + c)*(x + 1) = 1", "a", "(x + 1)", Top, "(b + c)*(a*x + a*1) = 1"},
        {"a*x/(b + c) = 1", "a", "(b + c)", Top, nullptr},
        {"a + (x + c) = 1", "a", "(x + c)", Top, nullptr},
    };
    MoveTable table{{"x = 1"}};
    for (const bool inLine : {false, true}) {
        for (const auto& [before, factor, bracket, edge, after] : cases) {
            SCOPED_TRACE(before);
            table.Start({.equation = before, .rules = "Distribute3", .inLine = inLine});
            // Taken before the drag, because the drag rewrites the line; the same solution must
            // still fit the result, or fit the untouched line after a refusal.
            const auto solution = ExactSolution(table.Level().GetEqtLine());
            ASSERT_TRUE(solution);

            table.Drag(factor, edge == Top ? table.Above(bracket, 0) : table.Under(bracket, 0));

            EXPECT_EQ(table.Equation(), after ? after : before);
            EXPECT_TRUE(IsSolvedBy(table.Level().GetEqtLine(), *solution));
            EXPECT_EQ(table.Moves(), after ? 1 : 0);
            EXPECT_EQ(table.Leftovers(), "");
        }
    }
}

TEST(Distribute, ItsSlotIsWithinReachAmongAllOtherMoves) {
    MoveTable table{{"x = 1"}};
    for (const bool inLine : {false, true}) {
        // Both edges are tried on one line with every rule loaded: 2 multiplies the left sum from
        // above, then a divides the right sum from below.
        table.Start({.equation = "2*(x + 3) = (b + c)/a", .rules = "*", .inLine = inLine});
        table.Drag("2", table.Above("(x + 3)", 0));
        table.Drag("a", table.Under("(b + c)", 0));
        EXPECT_EQ(table.Equation(), "(2*x + 2*3) = (b/a + c/a)") << inLine;
    }
}

TEST(Distribute, ADivisorOpensASlotOfItsOwnKindOnEitherSideOfTheBar) {
    MoveTable table{{"(x + 1)/a*(b + c) = 2", "Distribute3"}};

    table.Film("DistributeDivisor", [&] {
        // The gesture is split up so that the slots can be looked at while the card is still held;
        // Release and Settle then finish the move.
        table.Press("a");
        table.MoveTo(table.Under("(x + 1)", -10));
        EXPECT_TRUE(table.Shows(kTopSlot));
        EXPECT_TRUE(table.Shows(kBottomSlot));
        table.Release();
        table.Settle();
    });

    // The a stood below the bar next to (b + c), so it could go into either bracket. Dropped under
    // (x + 1), it divides both of its terms, and (b + c) stays behind as the only divisor.
    EXPECT_EQ(table.Equation(), "(x/a + 1/a)/(b + c) = 2");
    EXPECT_FALSE(table.Shows(kTopSlot));
}

TEST(Distribute, ADropBesideTheSlotShutsIt) {
    MoveTable table{{"a*(x + b + c) = 2", "Distribute3"}};
    // The drop lands just under the card's own place, which is enough to open the slot but not to
    // snap, so the door shuts with no snap sound in between.
    table.Drag("a", table.Under("a", 10));

    EXPECT_EQ(table.Equation(), "a*(x + b + c) = 2");
    EXPECT_EQ(table.TakeSounds(), (Sounds{"Factorization_door_open", "Factorization_door_shut"}));
    EXPECT_FALSE(table.Shows(kTopSlot));
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(Distribute, AOneGoesInOnlyWhenItIsNotSwiped) {
    MoveTable table{{"1*(x + c) = 2", "Distribute3"}};
    // One drop point serves both gestures, so only their timing can decide whether the 1 goes in.
    const engine::Vector2 slot = table.At("1") + engine::Vector2{120, -40};

    table.Flick("1", slot - table.At("1"));
    EXPECT_EQ(table.Equation(), "1*(x + c) = 2");

    table.Press("1");
    // Holding the 1 still for 70 frames before it moves keeps the gesture from counting as a
    // swipe.
    table.Bench().RunFrames(70);
    table.MoveTo(slot);
    table.Release();
    table.Settle();
    EXPECT_EQ(table.Equation(), "(1*x + 1*c) = 2");
}

TEST(Distribute, BlocksInputToItsEndAndSurvivesARestartOrAnUndoInTheMiddle) {
    // The 0 with Kill0 is there for the tap at the end: it is a legal move that would show in the
    // equation if input got through.
    const LevelText level{"a*(x + c) = 2 + 0", "Distribute3 Kill0"};
    MoveTable table{level};
    // Leaves out Settle on purpose, so that control returns while the distribution is still
    // playing.
    const auto playFor = [&](int frames) {
        table.Press("a");
        table.MoveTo(table.Above("(x + c)", 0));
        table.Release();
        table.Bench().RunFrames(frames);
    };

    for (const int frames : {20, 70}) {
        playFor(frames);
        table.Start(level);
        EXPECT_FALSE(CardGroupMult::m_PatchAnimFactoDev);
        EXPECT_EQ(table.Leftovers(), "");

        // The restart has put the first line back, so the same move can be broken off again at the
        // same frame, this time by an undo.
        playFor(frames);
        table.Undo();
        EXPECT_EQ(table.Equation(), level.equation);
        EXPECT_EQ(table.Leftovers(), "");
    }

    // At 62 frames the tap has to be ignored. Had it counted, Kill0 would have turned the right
    // side into 2.
    playFor(62);
    table.Tap("0");
    EXPECT_EQ(table.Equation(), "(a*x + a*c) = 2 + 0");
}

}  // namespace
}  // namespace test
