/*
 * Plays the double tap that bursts the bubble around a sum and sets its terms free. A bubble with
 * a factor beside it is armoured: it stays, glints and answers with Abort. The result is checked
 * on the settled line, the effects some frames after the second tap, because they are gone later.
 */
#include <gtest/gtest.h>

#include "board/scenery/PlayScenery.h"
#include "engine/scene/Scenes.h"
#include "equation/support/Oracle.h"
#include "play/support/MoveTable.h"

namespace test {
namespace {

constexpr const char* kGlints = "Anims/brackets/BulleArmureFeedback";
constexpr const char* kRing = "Anims/brackets/BurstRing";

// Returns a few frames after the second tap.
void DoubleTapAndLook(MoveTable& table, const Spot& spot) {
    // Does without DoubleTap and Settle so that the burst or the glints are still on screen for
    // the caller.
    for (int tap = 0; tap < 2; ++tap) {
        table.Press(spot);
        table.Release();
    }
    table.Bench().RunFrames(15);
}

TEST(KillBubble, ADoubleTapBurstsTheBubble) {
    MoveTable table{{"x + (a + b) = 2", "KillBubble"}};

    table.Tap("a");
    EXPECT_EQ(table.Equation(), "x + (a + b) = 2");
    // Lets enough time pass that the single tap above cannot pair up with the first tap of the
    // next gesture.
    table.Bench().RunFrames(70);

    table.DoubleTap("a");
    EXPECT_EQ(table.Equation(), "x + a + b = 2");
    EXPECT_EQ(table.Moves(), 1);
    EXPECT_EQ(table.TakeSounds(), Sounds{"Bubble_destroy"});
    EXPECT_EQ(table.Leftovers(), "");

    table.Undo();
    EXPECT_EQ(table.Equation(), "x + (a + b) = 2");
    EXPECT_EQ(table.Moves(), 0);
}

TEST(KillBubble, TakesTheOutermostBubbleThatIsNotArmoured) {
    // The tapped c may lie in several bubbles, and the search goes from the outside in. In 2*(x +
    // (b + c)) the 2 armours the outer bubble, so the inner one bursts; in (x + 2*(b + c)) the
    // outer one is free and goes first. A minus in front is carried into the terms: x - (b - c)
    // becomes x - b + c. Refused are a tap inside armour only and a tap on a card in no bubble.
    const struct {
        const char* before;
        const char* after;  // none: refused
    } cases[] = {
        {"(x + (b + c)) = 2", "x + (b + c) = 2"},
        {"2*(x + (b + c)) = 2", "2*(x + b + c) = 2"},
        {"(x + 2*(b + c)) = 2", "x + 2*(b + c) = 2"},
        {"x - (b - c) = 2", "x - b + c = 2"},
        {"x/(c) = 2", "x/c = 2"},
        {"x*(b + c) = 2", nullptr},
        {"x + (a + b) = c", nullptr},
    };
    MoveTable table{{"x = 1"}};
    for (const bool inLine : {false, true}) {
        for (const auto& [before, after] : cases) {
            SCOPED_TRACE(before);
            table.Start({.equation = before, .rules = "KillBubble", .inLine = inLine});
            // Solved before the tap, to show that the freed terms kept their signs.
            const auto solution = ExactSolution(table.Level().GetEqtLine());
            ASSERT_TRUE(solution);

            table.DoubleTap("c");

            EXPECT_EQ(table.Equation(), after ? after : before);
            EXPECT_TRUE(IsSolvedBy(table.Level().GetEqtLine(), *solution));
            EXPECT_EQ(table.Moves(), after ? 1 : 0);
            EXPECT_EQ(table.TakeSounds().empty(), !after);
        }
    }
}

TEST(KillBubble, ATapBesideTheBubbleMissesIt) {
    MoveTable table{{"(x + a) = 2", "KillBubble"}};
    // The miss comes first and leaves the bubble whole, so the same table can then show that 10
    // units below the edge still hits.
    table.DoubleTap(table.Under("(x + a)", 30));
    EXPECT_EQ(table.Equation(), "(x + a) = 2");

    table.DoubleTap(table.Under("(x + a)", 10));
    EXPECT_EQ(table.Equation(), "x + a = 2");
}

TEST(KillBubble, ArmourGlintsAndStays) {
    MoveTable table{{"2*(x + a) = 2", "KillBubble"}};

    table.Film("KillBubbleArmour", [&] {
        DoubleTapAndLook(table, "(x + a)");
        EXPECT_TRUE(table.Shows(kGlints));
        // The zoom differs from 1 only while the product reacts, so it is read before Settle.
        EXPECT_NE(equation::Cast<equation::CardGroup>(table.CardAt("2*(x + a)"))->m_ZoomSignFactor, 1);
        table.Settle();
    });

    EXPECT_EQ(table.Equation(), "2*(x + a) = 2");
    EXPECT_EQ(table.Moves(), 0);
    EXPECT_EQ(table.TakeSounds(), Sounds{"Abort"});
}

TEST(KillBubble, AWiderBubbleLeavesMoreRings) {
    MoveTable table{{"x = 1"}};
    // Furnishes the active scene once, before any of the three levels is started and filmed.
    board::FurnishPlayScene(engine::Scenes::Active());

    // The ring count grows with the width: one card leaves 1 ring, two leave 3 and three leave 4,
    // all counted 15 frames after the second tap.
    for (const auto& [equation, rings] : {std::pair{"(x) = 2", 1U}, {"(x + a) = 2", 3U}, {"(x + a + b) = 2", 4U}}) {
        table.Start({equation, "KillBubble"});
        table.Film("KillBubble", [&] {
            DoubleTapAndLook(table, "x");
            EXPECT_EQ(table.Bench().Drawn().Pictures(kRing).size(), rings) << equation;
            EXPECT_TRUE(table.Shows("Anims/brackets/BurstDrop"));
            table.Bench().RunFrames(30);
        });
        EXPECT_FALSE(table.Shows(kRing));
    }
}

}  // namespace
}  // namespace test
