/*
 * Checks the move that erases cards, first by taps with its static switch off and on, then by
 * calling the rule directly.
 */
#include <gtest/gtest.h>

#include "play/support/MoveTable.h"
#include "rules/moves/RlRuleCardDestruction.h"

namespace test {
namespace {

using rules::RlRuleCardDestruction;

TEST(CardDestruction, ErasesTappedCardsOnlyWhileItIsSwitchedOn) {
    MoveTable table{{"x + 2*a = b", "CardDestruction", "d"}};
    table.Tap("a");
    EXPECT_EQ(table.Equation(), "x + 2*a = b");

    RlRuleCardDestruction::m_CardDestructionActivated = true;
    for (const char* card : {"a", "b", "deck:d"}) table.Tap(card);

    // A factor disappears from its product, whereas the only card of a side leaves a 0. The deck
    // card survives and its tap costs no move.
    EXPECT_EQ(table.Equation(), "x + 2 = 0");
    EXPECT_EQ(table.Deck(), "d");
    EXPECT_EQ(table.Moves(), 2);
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(CardDestruction, RemovesCardsWithoutAGesture) {
    MoveTable table{{"x + a = b"}};
    RlRuleCardDestruction eraser;

    // Forced removal takes effect at once and is not counted; the unforced one below has to settle
    // and makes the single move.
    eraser.ApplyRule({table.CardAt("a")}, RlRuleCardDestruction::Forced::Yes);
    EXPECT_EQ(table.Equation(), "x = b");

    eraser.ApplyRule({table.CardAt("b")}, RlRuleCardDestruction::Forced::No);
    table.Settle();
    EXPECT_EQ(table.Equation(), "x = 0");
    EXPECT_EQ(table.Moves(), 1);
}

}  // namespace
}  // namespace test
