/*
 * Double-taps numbers under the SplitN rule and compares the equation, move count and sounds,
 * first alone and then with a turning rule behind it.
 */
#include <gtest/gtest.h>

#include "play/support/KeepsSolution.h"

namespace test {
namespace {

TEST(SplitN, SplitsOffTheSmallestPrimeFactor) {
    // The smallest prime goes in front and the rest stays whole: 12 gives 2*6, not 2*2*3. Primes,
    // 1, 0, negative numbers and deck cards are refused without a move or a sound.
    const struct {
        const char* before;
        const char* tapped;
        const char* after;  // none: refused
    } cases[] = {
        {"x = 12", "12", "x = 2*6"},
        {"6*x = a", "6", "2*3*x = a"},
        {"x/a*49*b = 1", "49", "x/a*7*7*b = 1"},
        {"x - 15 = a", "15", "x - 3*5 = a"},
        {"a*(x + 99) = b", "99", "a*(x + 3*33) = b"},
        {"x = 7", "7", nullptr},
        {"x = 13", "13", nullptr},
        {"x = 1", "1", nullptr},
        {"x + 0 = a", "0", nullptr},
        {"x = -4", "-4", nullptr},
        {"x = a", "deck:8", nullptr},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [before, tapped, after] : cases) {
        SCOPED_TRACE(before);
        table.Start({before, "SplitN", "8"});
        table.TakeSounds();

        ExpectSoundMove(table, [&] { table.DoubleTap(tapped); });
        EXPECT_EQ(table.Equation(), after ? after : before);
        EXPECT_EQ(table.Moves(), after ? 1 : 0);
        EXPECT_EQ(table.TakeSounds(), after ? Sounds{"A_Kill1"} : Sounds{});

        table.Undo();
        EXPECT_EQ(table.Equation(), before);
    }
}

// 4 is split into 2*2, but 7 is prime, so SplitN refuses it and the double tap reaches
// TurnOnlyCard, which gives -1*-7.
TEST(SplitN, ComesBeforeTurningWhichGetsThePrimes) {
    MoveTable table{{.equation = "x + 4 = 7", .rules = "SplitN TurnOnlyCard", .inLine = true}};
    table.Film("SplitN", [&] { table.DoubleTap("4"); });
    table.DoubleTap("7");
    EXPECT_EQ(table.Equation(), "x + 2*2 = -1*-7");
}

}  // namespace
}  // namespace test
