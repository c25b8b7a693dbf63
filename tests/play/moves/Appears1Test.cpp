/*
 * Covers the move that brings out a factor 1 when a card is swiped sideways. The first test
 * follows one swipe through animation, sound and undo; the second goes through a table of cards
 * and directions, restarting the same table for each row.
 */
#include <gtest/gtest.h>

#include "play/support/MoveTable.h"

namespace test {
namespace {

using engine::Vector2;

// Offsets for Flick, not places; Drag needs a target, so there the offset is added to the card's
// position.
constexpr Vector2 kLeft{-60, 0};
constexpr Vector2 kRight{60, 0};

TEST(Appears1, TheOneSlidesOutWhileTheSwipedCardStays) {
    MoveTable table{{"x = b", "Appears1"}};
    table.CardAt("b")->m_WL2.x += 200;  // clear of the edge
    table.Bench().RunFrames();
    // Measured after the card was shifted and drawn, so that the later distance shows only what
    // the swipe did.
    const Vector2 place = table.At("b");

    table.Film("Appears1", [&] { table.Flick("b", kLeft); });

    EXPECT_EQ(table.Equation(), "x = 1*b");
    EXPECT_LT(Distance(table.At("b"), place), 1);
    EXPECT_EQ(table.TakeSounds(), Sounds{"A_Kill1"});

    table.Undo();
    EXPECT_EQ(table.Equation(), "x = b");
}

// The swipe must lead away from the neighbouring factor: in 2*b the 2 goes left but not right, and
// the middle card of 2*a*b has no free side. The 1 lands on the swiped side and stays within the
// same row, also below a fraction bar. Vertical swipes, a zero and deck cards are refused.
TEST(Appears1, TakesOnlyHorizontalSwipesOutwards) {
    const struct {
        const char* before;
        const char* card;
        Vector2 swipe;
        const char* after;  // none: refused
    } cases[] = {
        {"x = b", "b", kRight, "x = b*1"},
        {"x = a - b", "b", kLeft, "x = a - 1*b"},
        {"x = (a + b)", "b", kRight, "x = (a + b*1)"},
        {"x = 2*b", "2", kLeft, "x = 1*2*b"},
        {"x = 2*b/a", "b", kRight, "x = 2*b*1/a"},
        {"x = b/a", "a", kLeft, "x = b/1*a"},
        {"x = 2*b", "2", kRight, nullptr},
        {"x = 2*a*b", "a", kLeft, nullptr},
        {"x = b", "b", {0, 60}, nullptr},
        {"x = 0 + b", "0", kRight, nullptr},
        {"x = b", "deck:d", kRight, nullptr},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [before, card, swipe, after] : cases) {
        SCOPED_TRACE(before);
        table.Start({before, "Appears1", "d"});
        table.Flick(card, swipe);
        EXPECT_EQ(table.Equation(), after ? after : before);
        EXPECT_EQ(table.Moves(), after ? 1 : 0);
        EXPECT_EQ(table.Leftovers(), "");
    }

    // The table still holds the last row. The same distance as a slow drag does nothing, so speed
    // is part of the gesture.
    table.Drag("b", table.At("b") + kRight);
    EXPECT_EQ(table.Equation(), "x = b");
}

}  // namespace
}  // namespace test
