/*
 * Checks what a number or term counts for where it stands, once the minus signs before it and
 * before its enclosing brackets are reckoned in.
 */
#include "rules/Worth.h"

#include <gtest/gtest.h>

#include "play/support/MoveTable.h"

namespace test {
namespace {

using namespace equation;
using namespace rules;

TEST(Worth, ASubtractedTermIsWorthItsOppositeAndADenominatorIsNot) {
    MoveTable table{{"x - 3 + 5/4 = 3 + -3", "", "3"}};
    const auto worth = [&](const char* address) { return WorthOf(Cast<CardElementNumber>(table.CardAt(address))); };

    EXPECT_EQ(worth("left:3"), -3);
    EXPECT_EQ(worth("4"), 4);
    // The place is subtracted, so a 2 there counts as -2.
    EXPECT_EQ(ValueInPlaceOf(table.CardAt("left:3"), 2), -2);
    EXPECT_TRUE(HaveOppositeWorth(table.CardAt("deck:3"), table.CardAt("left:3")));
    EXPECT_TRUE(HaveSameWorth(table.CardAt("-3"), table.CardAt("left:3")));
    EXPECT_FALSE(HaveSameWorth(table.CardAt("right:3"), table.CardAt("left:3")));
}

TEST(Worth, ATermChangesItsSignForEverySubtractedBracketThatItLeavesOrEnters) {
    MoveTable table{{"a - (b - (c + d)) = x"}};
    Card* outer = table.CardAt("b")->parent;
    Card* inner = table.CardAt("c")->parent;

    // Without brackets the line reads a - b + c + d: crossing one subtracted bracket flips the
    // sign and crossing two flips it back, so b leaves as subtracted and c as added.
    EXPECT_EQ(SignKeepingWorth(table.CardAt("a"), outer), kSubtracted);
    EXPECT_EQ(SignKeepingWorth(table.CardAt("a"), inner), kAdded);
    EXPECT_EQ(SignKeepingWorth(table.CardAt("b"), outer->parent), kSubtracted);
    EXPECT_EQ(SignKeepingWorth(table.CardAt("c"), outer->parent), kAdded);
}

}  // namespace
}  // namespace test
