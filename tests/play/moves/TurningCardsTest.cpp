/*
 * Checks the rules that change a card's sign, in the deck and on the board. A deck card simply
 * turns, at no cost in moves, while on the board something else must turn too so that the value
 * stays. The last two tests step through time by hand, because they look at a turn that meets a
 * card in flight or a restart.
 */
#include <gtest/gtest.h>

#include "play/support/KeepsSolution.h"

namespace test {
namespace {

TEST(TurnInDeck, TurnsADeckCardForNoMove) {
    MoveTable table{{"x + a = 2", "TurnInDeck", "a 3 ()"}};

    table.Tap("deck:a");
    table.DoubleTap("deck:3");
    EXPECT_EQ(table.Deck(), "-a -3 ()");
    EXPECT_EQ(table.TakeSounds(), (Sounds{"T_TurnInDeck", "T_TurnInDeck"}));

    // None of these three gestures turns anything: the bracket card has no other side here, a
    // board card isn't in the deck, and a drag isn't a tap.
    table.Tap("deck:()");
    table.Tap("left:a");
    table.Drag("deck:-a", table.EmptySpot(MoveTable::Side::Left));
    EXPECT_EQ(table.Deck(), "-a -3 ()");
    EXPECT_EQ(table.Equation(), "x + a = 2");
    EXPECT_EQ(table.Moves(), 0);
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(TurningCards, TurnsSomethingElseTooSoThatTheValueStays) {
    // The second sign change goes to a number in the same product if there is one that can take
    // it: -2*x gives 2*-x, and 2*1*x gives 2*-1*-x. Otherwise a -1 is put in front, as in 2*x,
    // which gives -1*2*-x. Zero and deck cards are refused.
    const struct {
        const char* before;
        const char* tapped;
        const char* after;  // none: refused
    } cases[] = {
        {"x + a = 2", "x", "-1*-x + a = 2"},
        {"x - a = 2", "a", "x - -1*-a = 2"},
        {"2*(x + -3) = b", "-3", "2*(x + -1*3) = b"},
        {"x + [a + b] = 2", "[a + b]", "x + -1*-[a + b] = 2"},
        {"2*x = a", "x", "-1*2*-x = a"},
        {"-2*x = a", "x", "2*-x = a"},
        {"1*x = a", "1", "-1*-x = a"},
        {"2*1*x = a", "x", "2*-1*-x = a"},
        {"-1*x/-3 = a", "-1", "1*x/3 = a"},
        {"x/3 = a", "3", "-1*x/-3 = a"},
        {"x = -1/a", "-1", "x = -1*1/a"},
        {"-1*(x + 2) = a", "-1", "-1*1*(x + 2) = a"},
        {"x + 0 = a", "0", nullptr},
        {"x = a", "deck:b", nullptr},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [before, tapped, after] : cases) {
        SCOPED_TRACE(before);
        table.Start({before, "TurnInMult TurnOnlyCard", "b"});
        table.TakeSounds();

        ExpectSoundMove(table, [&] { table.DoubleTap(tapped); });
        EXPECT_EQ(table.Equation(), after ? after : before);
        EXPECT_EQ(table.Moves(), after ? 1 : 0);
        EXPECT_EQ(table.TakeSounds(), after ? Sounds{"T_TurnInMult"} : Sounds{});

        table.Undo();
        EXPECT_EQ(table.Equation(), before);
    }
}

// TurnInMult leaves the lone a as it is, and TurnOnlyCard leaves the factor x.
TEST(TurningCards, EachRuleKeepsToItsOwnCards) {
    MoveTable table{{"2*(x + 1) = a", "TurnInMult"}};
    table.DoubleTap("a");
    table.DoubleTap(table.RightOf("1", 15));
    EXPECT_EQ(table.Equation(), "2*(x + 1) = a");

    table.Start({"2*x = a", "TurnOnlyCard"});
    table.DoubleTap("x");
    EXPECT_EQ(table.Equation(), "2*x = a");
    table.Film("TurnOnlyCard", [&] { table.DoubleTap("a"); });
    EXPECT_EQ(table.Equation(), "2*x = -1*-a");
}

TEST(TurningCards, AFactorTurnedWhileItsProductFliesBackIsNoGhostAfterwards) {
    MoveTable table{{"2*x = a", "TurnInMult MoveInMult ChangeSide"}};
    const equation::Card* factor = table.CardAt("x");
    const engine::Vector2 home = table.At("x");
    table.Press(home);
    table.MoveTo(home + engine::Vector2{0, 200});
    table.Release();
    table.Bench().RunFor(0.1f);
    ASSERT_TRUE(factor->m_IsPhantom);

    // The bench's finger is used directly so that both taps land while the product is still on its
    // way back.
    table.Bench().Finger().Tap(home).Wait(0.05f).Tap(home);
    table.Bench().RunFinger();
    // The list of floating cards is empty once the flying copy is gone; only then must the factor
    // be solid again.
    ASSERT_TRUE(table.Bench().RunUntil([&] { return table.Level().m_LCardInde.empty(); }));
    ASSERT_EQ(table.Equation(), "-1*2*<-x> = a");
    EXPECT_FALSE(factor->m_IsPhantom);
}

TEST(TurningCards, ARestartInTheMiddleOfATurnLeavesNothingBehind) {
    MoveTable table{{"-2*x = a", "TurnInMult"}};
    table.Bench().Finger().Tap(table.At("x")).Wait(0.05f).Tap(table.At("x"));
    table.Bench().RunFinger();
    table.Bench().RunFor(0.1f);
    // The angle brackets mark cards that are still turning, which proves that the restart comes in
    // mid-turn.
    ASSERT_EQ(table.Equation(), "<-2>*<x> = a");

    table.Start({"-2*x = a", "TurnInMult"});
    EXPECT_EQ(table.Leftovers(), "");
    table.DoubleTap("x");
    EXPECT_EQ(table.Equation(), "2*-x = a");
}

}  // namespace
}  // namespace test
