/*
 * Covers carrying a term across the equals sign, where it arrives as its opposite. Tables of drags
 * fix the signs and the merging with a term at the drop point. The remaining tests hold, flick or
 * hurry the gesture, looking at the copy under the finger while it is pressed and at equation,
 * move count and leftovers after it has settled.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "play/support/DragCases.h"

namespace test {
namespace {

using Side = MoveTable::Side;

// Reads the dragged copy, not the equation, so it is meant for the time between Press and Release.
std::string UnderFinger(MoveTable& table) {
    return Write(table.Rules().m_CardDrag);
}

// The whole term travels, whichever of its cards is held. A single card flips its own sign, and a
// subtracted term simply arrives added. In a product one number takes the sign: 2*a becomes -2*a,
// and 2*-1*a becomes 2*1*a. With no number above the fraction bar a new -1 goes in front. An
// emptied side keeps a 0, but a 0 itself cannot cross.
TEST(ChangeSide, ATermArrivesAsItsOpposite) {
    ExpectDrags({"", "ChangeSide"}, {
                                        {"x + 5 = b", "5", "right", "x = b + -5"},
                                        {"b = x + -a", "-a", "left", "b + a = x"},
                                        {"x + [a + 1] = b", "[a + 1]", "right", "x = b + -[a + 1]"},
                                        {"x + 2*a = b", "a", "right", "x = b + -2*a"},
                                        {"x + -1*1*2 = b", "2", "right", "x = b + -1*-1*2"},
                                        {"x + 2*-1*a = b", "a", "right", "x = b + 2*1*a"},
                                        {"x + a/2 = b", "2", "right", "x = b + -1*a/2"},
                                        {"x + (a + 1) = b", "a", "right", "x = b + -1*(a + 1)"},
                                        {"x - a = b", "a", "right", "x = b + a"},
                                        {"x - (a + 1) = b", "a", "right", "x = b + (a + 1)"},
                                        {"x + a = b", "b", "left", "x + a + -b = 0"},
                                        {"x + 0 = b", "0", "right", nullptr},
                                        {"x + a = b", "a", "left", nullptr},
                                    });
}

// The last column is the number of moves: crossing and merging count separately. In x - 3 = 5 the
// 3 arrives positive and makes 8; after a minus, -3 joins a - 5 as a - 8. Equal terms cancel to 0.
// Without a fitting partner the term just crosses: 5*a is no plain number, and 50 + 60 would
// exceed two digits.
TEST(ChangeSide, CombinesWithTheTermThatItIsDroppedOn) {
    ExpectDrags({"", "ChangeSide"}, {
                                        {"x + 3 = 5", "3", "5", "x = 2", 2},
                                        {"x - 3 = 5", "3", "5", "x = 8", 2},
                                        {"x + 3 = a - 5", "3", "5", "x = a - 8", 2},
                                        {"3 = x + 5", "3", "5", "0 = x + 2", 2},
                                        {"x + 3 = 3", "3", "right:3", "x = 0", 2},
                                        {"x + a = a + b", "a", "right:a", "x = 0 + b", 2},
                                        {"x - a = -a", "a", "-a", "x = 0", 2},
                                        {"x + 2*a = 2*a", "a", "right:a", "x = 0", 2},
                                        {"x - a = a", "a", "right:a", "x = a + a"},
                                        {"x + a = b", "a", "b", "x = b + -a"},
                                        {"x + 3 = 5*a", "3", "5", "x = 5*a + -3"},
                                        {"x + -60 = 50", "-60", "50", "x = 50 + 60"},
                                    });
}

TEST(ChangeSide, AHoleCrossesLikeAnyCard) {
    MoveTable table{{"x + ? = 1", "ChangeSide MoveInBoard"}};
    table.Drag("?", table.EmptySpot(Side::Right));
    EXPECT_EQ(table.Equation(), "x = 1 + -?");
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(ChangeSide, SoundsAtTheCrossingAndAtTheDrop) {
    MoveTable table{{"x + a + 3 = 5", "ChangeSide MoveInBoard"}};
    table.Film("ChangeSide", [&] { table.Drag("a", table.EmptySpot(Side::Right)); });
    EXPECT_EQ(table.TakeSounds(), (Sounds{"T_TurnInMult", "D_DeckToAdd"}));
    table.Drag("3", "5");
    // Crossing, snapping and adding each sound once; their order is left open.
    EXPECT_THAT(table.TakeSounds(), testing::UnorderedElementsAre("T_TurnInMult", "A_SnapDetected_snap", "A_NaddN"));
}

TEST(ChangeSide, TheCopyShowsItsSignHoweverFastTheFingerCrossesToAndFro) {
    const struct {
        const char* equation;
        const char* original;
        const char* opposite;
    } cases[] = {
        {"x + a = 1", "a", "-a"},         {"x + 2*a = 1", "2*a", "-2*a"},
        {"x + a*b = 1", "a*b", "-1*a*b"}, {"x + (a + b) = 1", "(a + b)", "-1*(a + b)"},
        {"x - a = 1", "a", "a"},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [equation, original, opposite] : cases) {
        // The pace is the time given to each movement, from a jerk to a slow drag, so that
        // crossings also fall into a sign change still under way.
        for (const float pace : {0.05f, 0.2f, 0.35f, 0.7f}) {
            SCOPED_TRACE(std::string(equation) + " at " + std::to_string(pace));
            table.Start({equation, "ChangeSide"});
            const engine::Vector2 home = table.EmptySpot(Side::Left);
            const engine::Vector2 abroad = table.EmptySpot(Side::Right);
            const auto visit = [&](std::initializer_list<engine::Vector2> spots) {
                for (const engine::Vector2 spot : spots) table.MoveTo(spot, pace);
                // Rests at the last spot, giving the copy time to finish turning before it is
                // examined.
                table.MoveTo(std::rbegin(spots)[0], 0.6f);
            };
            table.Press("a");
            table.MoveTo(home);

            visit({abroad, home, abroad});
            EXPECT_EQ(UnderFinger(table), opposite);
            EXPECT_LT(Distance(table.Rules().m_CardDrag->m_WG2.Center(), abroad), 5);
            // Repeated crossings must not leave extra loose cards behind.
            EXPECT_EQ(table.Level().m_LCardInde.size(), 1u);
            visit({home, abroad, home});
            EXPECT_TRUE(table.Rules().m_CardDrag->CountElt() == table.CardAt(original)->CountElt());
            // Searches instead of comparing, because the copy may carry more than the original;
            // the element count above and the ban on a minus below narrow it down. For x - a both
            // forms read a, since the minus is not part of the copy.
            EXPECT_NE(UnderFinger(table).find(original), std::string::npos);
            EXPECT_EQ(UnderFinger(table).find('-'), std::string::npos);

            table.MoveTo(abroad, pace);
            table.MoveTo(home, pace);
            table.Release();
            table.Settle();
            // Let go at home, the term is back where it was and the trips in between cost no move.
            EXPECT_EQ(table.Equation(), equation);
            EXPECT_EQ(table.Moves(), 0);
            EXPECT_EQ(table.Leftovers(), "");
        }
    }
}

TEST(ChangeSide, AFlickIsEnough) {
    MoveTable table{{"x + 2*a = 1", "ChangeSide MoveInBoard"}};
    // Flick takes an offset, hence the subtraction of the card's own place.
    table.Flick("a", table.EmptySpot(Side::Right) - table.At("a"));
    EXPECT_EQ(table.Equation(), "x = 1 + -2*a");
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(ChangeSide, ATermThatIsStillFlyingToItsPlaceArrivesVisible) {
    MoveTable table{{"a*b*x = 1", "ChangeSide MoveInMult"}};
    table.Press("a");
    table.MoveTo(table.RightOf("x", 5));
    table.Release();
    table.Bench().RunFrames(5);
    // Confirms that b is caught in mid-flight, still hidden, after five frames; otherwise the test
    // would prove nothing.
    ASSERT_FALSE(table.CardAt("b")->m_ShowCard);

    table.Flick("b", table.EmptySpot(Side::Right) - table.At("b"));
    EXPECT_EQ(table.Equation(), "0 = 1 + -1*b*x*a");
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(ChangeSide, InLineTheLastTermLeavesAZero) {
    MoveTable table{{.equation = "a*b = x + 1", .rules = "ChangeSide MoveInAdd MoveInBoard", .inLine = true}};
    table.Film("ChangeSideInLine", [&] { table.Drag("a", table.EmptySpot(Side::Right)); });
    // The product was the whole left side, so a 0 has to fill it.
    EXPECT_EQ(table.Equation(), "0 = x + 1 + -1*a*b");
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(ChangeSide, CarriesAZeroThatIsStillSwallowingItsProduct) {
    MoveTable table{{"x = (0*a*b + c)", "Kill0 ChangeSide"}};
    // Taps through the bench and runs 0.3 s, without settling, so that the zero is still at work
    // when the bracket is picked up.
    table.Bench().Tap(table.At("0"));
    table.Bench().RunFor(0.3f);
    table.Press("c");
    table.MoveTo(table.EmptySpot(Table::Side::Left));
    table.Release();
    table.Settle();
    // Both changes survive: the zero has finished swallowing a*b, and the bracket has crossed with
    // its -1.
    EXPECT_EQ(table.Equation(), "x + -1*(0 + c) = 0");
    EXPECT_EQ(table.Leftovers(), "");
}

}  // namespace
}  // namespace test
