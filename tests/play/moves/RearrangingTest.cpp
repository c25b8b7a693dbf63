/*
 * Plays moves that change the order or grouping of cards but not the value of the line: placing
 * terms freely, sorting terms and factors, and taking terms out of bubbles or into them. Placement
 * and sorting count no move, while leaving a bubble does. Tables of cases go through ExpectDrags
 * or a loop over Start, and tests on flying cards stop before Settle. The cards in flight are kept
 * apart in m_LCardInde while those in the line are hidden.
 */
#include <gtest/gtest.h>

#include "play/support/DragCases.h"
#include "rules/moves/RlRuleMoveToBubble.h"

namespace test {
namespace {

using Side = MoveTable::Side;

TEST(MoveInBoard, PutsATermWhereTheFingerLetsItGo) {
    MoveTable table{{"x + 2*a = 3", "MoveInBoard"}};
    for (const char* term : {"x", "2*a"}) {
        // Looked up anew for each term, because the first one now occupies the spot it was dropped
        // on.
        const engine::Vector2 spot = table.EmptySpot(Side::Left);
        table.Drag(term, spot);
        EXPECT_LT(Distance(table.At(term), spot), 50) << term;
        EXPECT_EQ(table.TakeSounds(), Sounds{"M_MoveInBoard"});
    }
    EXPECT_EQ(table.Moves(), 0);
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(MoveInBoard, SendsACardBackFromTheOtherSideAndAFactorFromBesideItsProduct) {
    MoveTable table{{"x + 2*a = 3", "MoveInBoard"}};
    const engine::Vector2 box = table.At("x");
    const engine::Vector2 factor = table.At("a");

    table.Drag("x", table.EmptySpot(Side::Right));
    // A factor has no free place of its own, so even 40 units to the side, still on its own half
    // of the board, it goes back.
    table.Drag("a", table.RightOf("a", 40));

    // Compared exactly and not within a tolerance: the cards must return to the very places they
    // started from.
    EXPECT_EQ(table.At("x"), box);
    EXPECT_EQ(table.At("a"), factor);
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(MoveInBoard, TakesATermOutOfItsBubbleAndKeepsItsWorth) {
    // A minus before the bubble flips the sign of the term that leaves: - (b - a) becomes - (b) +
    // a. Nothing leaves if the bubble would be left empty, as with (a), or if it is a factor, as
    // in 2*(b + a).
    const struct {
        const char* before;
        const char* after;
    } cases[] = {
        {"(b + a) = x", "(b) + a = x"},     {"(b - a) = x", "(b) - a = x"},     {"- (b + a) = x", "- (b) - a = x"},
        {"- (b - a) = x", "- (b) + a = x"}, {"(b + 2*a) = x", "(b) + 2*a = x"}, {"(a) = x", "(a) = x"},
        {"2*(b + a) = x", "2*(b + a) = x"},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [before, after] : cases) {
        SCOPED_TRACE(before);
        table.Start({before, "MoveInBoard"});
        // Any farther, and the whole bubble would follow.
        table.Drag("a", table.Under("a", 85));
        EXPECT_EQ(table.Equation(), after);
        // A move is due only where the line changes. The string_view makes this compare the text
        // and not the two pointers.
        EXPECT_EQ(table.Moves(), std::string_view(before) == after ? 0 : 1);
        EXPECT_EQ(table.Leftovers(), "");
    }
}

TEST(MoveInAdd, ReordersTheTermsOfASideOnlyInLine) {
    // In the target, b> stands for the place right of b and <x for the place left of x. A term
    // takes its sign along, so - b dropped before x leads the side as - b + x + a. Dropping a card
    // beside itself and dragging the 0 are refused.
    ExpectDrags({.equation = "", .rules = "MoveInAdd", .inLine = true},
                {
                    {"x + a + b = 1", "x", "b>", "a + b + x = 1", 0},
                    {"x + a + b = 1", "x", "a>", "a + x + b = 1", 0},
                    {"x + a - b = 1", "b", "<x", "- b + x + a = 1", 0},
                    {"x + a + b = 1", "a", "a>", nullptr},
                    {"x + 0 + b = 1", "0", "b>", nullptr},
                });
    // Without the line layout the terms of a bare side cannot be reordered, but those inside a
    // bracket still can.
    ExpectDrags({"", "MoveInAdd"}, {
                                       {"x + a = 1", "x", "a>", nullptr},
                                       {"(x - a) = 1", "x", "a>", "(- a + x) = 1", 0},
                                       {"2*(x + a) = 1", "a", "<x", "2*(a + x) = 1", 0},
                                   });
}

TEST(MoveInAdd, TheTermsFlyToTheirNewPlaces) {
    MoveTable table{{.equation = "x + a + b = 1", .rules = "MoveInAdd", .inLine = true}};
    table.Film("MoveInAdd", [&] {
        table.Press("x");
        table.MoveTo(table.RightOf("b"));
        // Drops the sounds of the drag itself, so that the check at the end hears only what the
        // release set off.
        table.TakeSounds();
        table.Release();
        // Read straight after Release: all three terms are in flight, including those that were
        // not dragged, and their cards in the line stay hidden until they land.
        EXPECT_EQ(table.Level().m_LCardInde.size(), 3u);
        EXPECT_FALSE(table.CardAt("a")->m_ShowCard);
        table.Settle();
    });
    EXPECT_EQ(table.TakeSounds(), Sounds{"D_DeckToAdd"});
    EXPECT_LT(table.At("b").x, table.At("x").x);
}

TEST(MoveInMult, ReordersFactorsWithinTheirRow) {
    // The bar splits a product into two rows. In a*x/b*c the a may change places with x, and b
    // with c, but a dropped beside c would cross the bar and turn a factor into a divisor, so it
    // is refused.
    ExpectDrags({"", "MoveInMult"}, {
                                        {"2*a*x = 1", "2", "x>", "a*x*2 = 1", 0},
                                        {"2*a*x = 1", "x", "<a", "2*x*a = 1", 0},
                                        {"a*x/b*c = 1", "a", "x>", "x*a/b*c = 1", 0},
                                        {"a*x/b*c = 1", "c", "<b", "a*x/c*b = 1", 0},
                                        {"a*x/b*c = 1", "b", "c>", "a*x/c*b = 1", 0},
                                        {"a*x/b*c = 1", "a", "c>", nullptr},
                                        {"2*a*x = 1", "a", "a>", nullptr},
                                    });
}

TEST(MoveToBubble, PutsATermIntoABubbleOfItsSumAndKeepsItsWorth) {
    // A term that enters a bubble with a minus before it changes sign to keep the sum: x - (a)
    // becomes - (a - x), and - x - (a) becomes - (a + x). Dragging a factor or a card in a bubble
    // brings its whole term, so 2*x goes in complete and (x + b) gives up its own bubble. The
    // target has to be a term of the same sum, which rules out 2*(a) and the far side of the
    // equation.
    ExpectDrags({"", "MoveToBubble MoveInBoard"}, {
                                                      {"x + (a) = 1", "x", "a", "(a + x) = 1"},
                                                      {"2*x + (a) = 1", "x", "a", "(a + 2*x) = 1"},
                                                      {"x - (a) = 1", "x", "a", "- (a - x) = 1"},
                                                      {"- x - (a) = 1", "x", "a", "- (a + x) = 1"},
                                                      {"(x + b) + (a) = 1", "x", "a", "(a + x + b) = 1", 2},
                                                      {"(x - b) - (a) = 1", "x", "a", "- (a - x + b) = 1", 2},
                                                      {"x + 2*(a + b) = 1", "x", "a", nullptr},
                                                      {"x + 2*(a) = 1", "x", "a", nullptr},
                                                      {"x = (a + b)", "x", "a", nullptr},
                                                  });
}

TEST(MoveToBubble, WinsOverPlacingTheTermFreely) {
    MoveTable table{{"2*x + (a) = 1", "*"}};
    // The flag is static and marks the first success, so it has to be down before the drag for the
    // check after it to mean anything.
    EXPECT_FALSE(rules::RlRuleMoveToBubble::m_FirstMoveToBubbleDoneTuto);
    table.Film("MoveToBubble", [&] { table.Drag("x", "a"); });
    EXPECT_EQ(table.Equation(), "(a + 2*x) = 1");
    EXPECT_TRUE(rules::RlRuleMoveToBubble::m_FirstMoveToBubbleDoneTuto);
    EXPECT_EQ(table.Leftovers(), "");
}

// The cards that a flight is hiding can be played already.
TEST(MoveToBubble, CardsShowAgainWhateverIsDoneToThemInFlight) {
    // Each interruption acts on cards that are still hidden. The double tap on d turns d*e into
    // -1*-d*e, and the bubble from the deck closes around the one that has just taken the term in.
    const struct {
        const char* after;
        void (*interrupt)(MoveTable&);
    } cases[] = {
        {"x = (a + b + -1*-d*e)", [](MoveTable& table) { table.DoubleTap("d"); }},
        {"x = ((a + b + d*e))",
         [](MoveTable& table) {
             table.Press("deck:()");
             table.MoveTo("b", 0.1f);
             table.Release();
         }},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [after, interrupt] : cases) {
        table.Start({.equation = "x = d*e + (a + b)", .rules = "MoveToBubble MoveInBoard TurnInMult DeckToBubble"});
        table.Press("d");
        // The detour far below makes the whole product d*e come along, and not just d, before it
        // is dropped on b.
        table.MoveTo(table.Under("d", 250));
        table.MoveTo("b");
        table.Release();
        table.Bench().RunFor(0.1f);
        // Makes sure that the flight is still on, as the interruption would otherwise test
        // nothing.
        ASSERT_FALSE(table.CardAt("d")->m_ShowCard);

        interrupt(table);
        table.Settle();
        EXPECT_EQ(table.Equation(), after);
        EXPECT_EQ(table.Leftovers(), "");
    }
}

}  // namespace
}  // namespace test
