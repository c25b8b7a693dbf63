/*
 * Checks the three moves that calculate: adding numbers, multiplying numbers, and adding terms
 * that differ in their coefficient. Most cases are rows of equation, dragged card, target and
 * expected equation, where nullptr means that the drop is refused. A suffix such as #2 picks the
 * second card of that name. Later tests let the moves compete within one rule list, replace
 * results by holes, and call the rules directly without a gesture.
 */
#include <gtest/gtest.h>

#include "play/support/DragCases.h"

namespace test {
namespace {

// The sum takes the target's place, sign included: dropping 3 on 7 in 7 - 3 gives 4, but dropping
// 7 on 3 leaves the minus in front and gives - -4. Results stop at two digits, so 60 + 39 works
// while 100 and -100 are refused. Both numbers must be whole terms of the same sum, so the 4 of
// 4*a does not qualify.
TEST(NAddN, AddsTwoNumbersOfOneSum) {
    ExpectDrags({"", "NAddN"}, {
                                   {"3 + x + 4 = 1", "3", "4", "x + 7 = 1"},
                                   {"x = 7 + -9", "-9", "7", "x = -2"},
                                   {"x = 7 - 3", "3", "7", "x = 4"},
                                   {"x = 7 - 3", "7", "3", "x = - -4"},
                                   {"x = 2*(3 + 4 + a)", "3", "4", "x = 2*(7 + a)"},
                                   {"x = 60 + 39", "60", "39", "x = 99"},
                                   {"x = 60 + 40", "60", "40", nullptr},
                                   {"x = -60 - 40", "-60", "40", nullptr},
                                   {"x + 3 = 4", "3", "4", nullptr},
                                   {"x = 3 + 4*a", "3", "4", nullptr},
                                   {"x = 3 + 4", "3", "right", nullptr},
                               });
}

// Both factors must be on the same side of the fraction bar: a/2*3 has 2 and 3 below it and
// becomes a/6, while 2/3 is refused. 7 may be dropped on 1 but not 1 on 7, and 20*5 exceeds two
// digits.
TEST(NMultN, MultipliesTwoNumbersOfOneRow) {
    ExpectDrags({"", "NMultN"}, {
                                    {"2*x*-3 = 1", "2", "-3", "x*-6 = 1"},
                                    {"x = a/2*3", "3", "2", "x = a/6"},
                                    {"x = 5 - 2*3", "2", "3", "x = 5 - 6"},
                                    {"x = -3*0", "-3", "0", "x = 0"},
                                    {"x = 7*1", "7", "1", "x = 7"},
                                    {"x = 7*1", "1", "7", nullptr},
                                    {"x = 2/3", "2", "3", nullptr},
                                    {"x = 20*5", "20", "5", nullptr},
                                });
}

// Coefficients are added and a missing one counts as 1, so x + -3*x gives -2*x. The order of
// factors is irrelevant, but a*x and a/x are different roots. Any card of the term can be the
// handle. Refused are sums of 0 or 100, terms with two number factors, and products of bare
// numbers.
TEST(NXAddNX, AddsTermsWithTheSameRoot) {
    ExpectDrags({"", "NXAddNX"}, {
                                     {"2*x + 3*x = 1", "x", "x#2", "5*x = 1"},
                                     {"x + x = 1", "x", "x#2", "2*x = 1"},
                                     {"x + a + -3*x = 1", "x", "x#2", "a + -2*x = 1"},
                                     {"2*x*a + a*x = 1", "2", "a#2", "3*x*a = 1"},
                                     {"a/b + 4*a/b = x", "a", "a#2", "5*a/b = x"},
                                     {"1/x + 2/x = 1", "1", "x#2", "3/x = 1"},
                                     {"2*(x + 3*x) = 1", "x", "x#2", "2*(4*x) = 1"},
                                     {"5*x - 2*x = 1", "2", "5", "3*x = 1"},
                                     {"5*x - 2*x = 1", "5", "2", "- -3*x = 1"},
                                     {"x + -x = 1", "x", "-x", nullptr},
                                     {"a*x + a/x = 1", "a", "a#2", nullptr},
                                     {"2*3*x + x = 1", "x#2", "x", nullptr},
                                     {"2*3*x + x = 1", "x", "x#2", nullptr},
                                     {"2*3 + 4*5 = x", "2", "4", nullptr},
                                     {"60*x + 40*x = 1", "60", "40", nullptr},
                                 });
}

// With both rules available, equal terms cancel to 0 by XMinusX, while 3*a - a is left to NXAddNX
// and gives 2*a.
TEST(NXAddNX, LeavesACardAndItsSubtractedTwinToCancel) {
    ExpectDrags({.equation = "", .rules = "XMinusX NXAddNX", .inLine = true},
                {{"x + a - a = 1", "a", "a#2", "x - 0 = 1"}, {"x + 3*a - a = 1", "a#2", "3", "x + 2*a = 1"}});
}

TEST(NXAddNX, TheWholeTermTurnsIntoAGhost) {
    MoveTable table{{"2*x + 3*x = 1", "NXAddNX"}};
    table.Press("x");
    // Hovers without releasing: the 2 must turn into a phantom although only its x was grabbed,
    // and the 3 of the other term must not.
    table.MoveTo(table.Under("x", 0));
    EXPECT_TRUE(table.CardAt("2")->m_IsPhantom);
    EXPECT_FALSE(table.CardAt("3")->m_IsPhantom);
}

TEST(Arithmetic, AmongAllMovesTheFittingOneWinsAndSounds) {
    const struct {
        const char* name;
        const char* before;
        const char* to;
        const char* after;
        const char* lastSound;
    } cases[] = {
        {"NAddN", "x = 3 + 3", "3#2", "x = 6", "A_NaddN"},
        {"Opposites", "x = 3 + -3", "-3", "x = 0", "A_XmXTo0"},
        {"NMultN", "3*4*x = 1", "4", "12*x = 1", "A_NmultN"},
        {"NXAddNX", "3*x + 4*x = 1", "4", "7*x = 1", "A_SnapDetected_snap"},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [name, before, to, after, lastSound] : cases) {
        SCOPED_TRACE(name);
        // All rows share this list, so the outcome shows which rule prevails. For 3 + -3 a plain
        // addition would also give 0; the last sound tells the two apart.
        table.Start({before, "XMinusX NAddN NMultN NXAddNX MoveInMult MoveInAdd MoveInBoard ChangeSide"});
        table.Film(name, [&] { table.Drag("3", to); });
        EXPECT_EQ(table.Equation(), after);
        const Sounds sounds = table.TakeSounds();
        // Needed before back(), which is undefined on an empty list.
        ASSERT_FALSE(sounds.empty());
        EXPECT_EQ(sounds.back(), lastSound);
    }
}

TEST(Arithmetic, LeavesAHoleWhereThePlayerWorksResultsOut) {
    MoveTable table{{
        .equation = "2*5*x = 3 + 4",
        .rules = "NAddN NMultN",
        .inLine = true,
        .adjust = [](auto& level) { level.m_CardHoleMode = true; },
    }};
    table.Drag("3", "4");
    table.Drag("2", "5");
    // The moves still happen, but ? stands where 10 and 7 would be.
    EXPECT_EQ(table.Equation(), "?*x = ?");
}

// One call works through the whole line, both sides included: 3 - 5 gives -2 and 1 + 2 + 4 gives
// 7. NXAddNX is broader here than by gesture, taking 2*3*x as 6*x, so that 6 - 1 - 2 leaves x*3,
// and letting opposites vanish to 0. NMultN leaves the fraction 2*3/5 alone.
TEST(Arithmetic, SimplifiesALineWithoutAGesture) {
    const struct {
        const char* rule;
        const char* before;
        const char* after;
    } cases[] = {
        {"NAddN", "3 + x - 5 = 1 + 2 + 4", "x + -2 = 7"},
        {"NMultN", "x - 2*3 = 2*3/5 + 2*a", "x - 6 = 2*3/5 + 2*a"},
        {"NXAddNX", "2*3*x + -x - 2*x + a = 2*b + 2*-b", "x*3 + a = 0"},
    };
    MoveTable table{{"x = 1"}};
    for (const auto& [name, before, after] : cases) {
        // A line of its own, separate from the table's equation; TrySimplify alters it in place.
        equation::CardLine* line = ReadEquation(before, equation::CardType::Transparent);
        rules::RlRuleBase& rule = *table.Rules().FindRule(name);
        EXPECT_TRUE(rule.TrySimplify(*line)) << name;
        EXPECT_EQ(Write(line), after);
        // Nothing may remain to be done, otherwise a caller that repeats until false would not
        // end.
        EXPECT_FALSE(rule.TrySimplify(*line)) << name;
    }
}

}  // namespace
}  // namespace test
