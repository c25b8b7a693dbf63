/*
 * Plays the removal of a zero by tap, double tap and drag, along with the product that the zero
 * wipes out. Swallowed cards go on flying in m_LCardInde after the line has changed, so several
 * tests act or look before Settle to catch overlapping removals. A side keeps a last 0, and the
 * last box must not be swallowed.
 */
#include <gmock/gmock.h>

#include "play/support/MoveTable.h"

namespace test {
namespace {

TEST(Kill0, ATapRemovesAZeroAndTheProductThatItIsAFactorOf) {
    // The zero climbs as far as it can. In x + 2*(3*(0*a)) it takes a, is then alone in its
    // bracket, takes the 3 and next the 2, and at last the whole term goes. In x = 2*((0)) the
    // climb ends at the side itself, which keeps the 0. Where the bracket has another term, as in
    // 2*(a + 0), only the 0 leaves.
    const struct {
        const char* before;
        const char* after;
    } cases[] = {
        {"x + 0 = 2", "x = 2"},           {"x + 3*a*0 = 2", "x = 2"},
        {"x = 0*a/b", "x = 0"},           {"x = 2*(a + 0)", "x = 2*(a)"},
        {"x + 2*(0) = b", "x = b"},       {"x + 2*(0*a) = b", "x = b"},
        {"x + 0*x = 2", "x = 2"},         {"x = 2*((0))", "x = 0"},
        {"x + 2*(3*(0*a)) = b", "x = b"}, {"x = b + 2*(a + 3*(0))", "x = b + 2*(a)"},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [before, after] : cases) {
        SCOPED_TRACE(before);
        table.Start({before, "Kill0"});
        table.Tap("0");
        EXPECT_EQ(table.Equation(), after);
        EXPECT_EQ(table.Moves(), 1);
        EXPECT_EQ(table.Leftovers(), "");
        table.Undo();
        EXPECT_EQ(table.Equation(), before);
    }
}

TEST(Kill0, AZeroFactorSwallowsItsNeighbours) {
    MoveTable table{{"x + 3*a*0 = 2", "Kill0"}};
    table.Film("Kill0", [&] { table.DoubleTap("0"); });
    EXPECT_EQ(table.Equation(), "x = 2");
    EXPECT_EQ(table.avatarState, board::AvatarState::Kill0);
}

TEST(Kill0, OneUndoBringsBackOneOfTwoProductsThatWereSwallowedAtOnce) {
    MoveTable table{{"x + 0*a = 0*b*c + d", "Kill0"}};
    for (const char* zero : {"left:0", "right:0"}) {
        // Taps through the bench and waits only 0.4 seconds, so that the second product is
        // swallowed while the first is still on its way out.
        table.Bench().Tap(table.At(zero));
        table.Bench().RunFor(0.4f);
    }
    ASSERT_EQ(table.Equation(), "x = d");

    // Undo goes backwards: the right product was swallowed last and returns first.
    for (const char* before : {"x = 0*b*c + d", "x + 0*a = 0*b*c + d"}) {
        // Calls the level directly so that the flying cards can be checked before Settle gives
        // them time to land.
        table.Level().Undo();
        EXPECT_TRUE(table.Level().m_LCardInde.empty()) << "the swallowed cards still fly";
        table.Settle();
        EXPECT_EQ(table.Equation(), before);
        EXPECT_EQ(table.Leftovers(), "");
    }
}

TEST(Kill0, TheFirstOfTwoZerosToFinishLeavesTheOtherItsCards) {
    MoveTable table{{"x + 0*a = 0*b*c*d + d", "Kill0"}};
    table.Bench().Tap(table.At("left:0"));
    table.Bench().RunFor(0.9f);
    table.Bench().Tap(table.At("right:0"));
    table.Bench().RunFor(0.9f);
    std::vector<std::string> floating;
    for (const equation::Card* card : table.Level().m_LCardInde) floating.push_back(Write(card));
    // The first zero has finished and taken its own a along. What still floats is exactly the
    // second zero with b, c and d.
    EXPECT_THAT(floating, testing::UnorderedElementsAre("0", "b", "c", "d"));
    table.Settle();
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(Kill0, RefusesToEmptyASideOrToSwallowTheLastBox) {
    MoveTable table{{"0*x + a = 0", "Kill0", "0"}};

    // The 0 that is alone on its side is refused without a box warning, while the left one would
    // swallow x and does warn. The tap on the deck card adds no refusal sound, which leaves two
    // for three taps.
    table.Tap("right:0");
    EXPECT_EQ(table.lastBoxWarnings, 0);
    table.Tap("left:0");
    EXPECT_EQ(table.lastBoxWarnings, 1);
    table.Tap("deck:0");

    EXPECT_EQ(table.TakeSounds(), (Sounds{"A_WrongSolution_tuer1", "A_WrongSolution_tuer1"}));
    EXPECT_EQ(table.Equation(), "0*x + a = 0");
    EXPECT_EQ(table.Moves(), 0);
}

TEST(Kill0, LeavesTheLastZeroOfASideFromItsFirstFrameAlone) {
    MoveTable table{{"x = 1"}};
    // Tries each of the first 8 frames after the 1 has left, since the 0 must count as the last of
    // its side from the very first one.
    for (int frames = 0; frames < 8; ++frames) {
        table.Start({"x = (1*0)", "Kill0 Kill1"});
        table.Press("1");
        table.MoveTo("0", 0.1f);
        table.Release();
        table.Bench().RunFrames(frames);
        table.Press("0");
        // A move that takes no time makes this a swipe on the 0 and not a plain tap.
        table.MoveTo(table.Above("0"), 0);
        table.Release();
        table.Settle();
        EXPECT_EQ(table.Equation(), "x = (0)") << frames << " frames after the 1 was flicked away";
    }
}

TEST(Kill0, ADragRemovesTheZeroAndLeavesTheCardThatSlidesIntoItsPlace) {
    MoveTable table{{"x = (0 + a + -a)", "Kill0 XMinusX"}};
    const engine::Vector2 zeroPlace = table.At("0");

    table.Press(zeroPlace);
    table.MoveTo(zeroPlace + engine::Vector2{0, 100}, 1);
    // The zero goes while the finger is still down, and a slides under it. Going on to -a would
    // cancel the pair through XMinusX if the same press could pick up the a.
    ASSERT_EQ(table.Equation(), "x = (a + -a)");
    ASSERT_TRUE(table.CardAt("a")->m_WG2.Contains(zeroPlace));
    table.MoveTo("-a");
    table.Release();
    table.Settle();

    EXPECT_EQ(table.Equation(), "x = (a + -a)");
    EXPECT_EQ(table.Moves(), 1);
    EXPECT_EQ(table.TakeSounds(), (Sounds{"A_Kill0"}));
}

}  // namespace
}  // namespace test
