/*
 * Tests the helpers behind the grouping rules directly on small levels, without a player's
 * gestures. They turn a sum, move numbers across the equation, judge a selection in a fraction and
 * put a card under a hole. Where a helper works through actions, the level has to run them before
 * the result can be read. The last test draws the debug views and looks at the recorded pictures
 * and text.
 */
#include "rules/moves/GroupTools.h"

#include <gmock/gmock.h>

#include "actions/Compose.h"
#include "board/DebugViews.h"
#include "board/brackets/CardFuncBracket.h"
#include "board/layout/SideLayout.h"
#include "board/support/Near.h"
#include "board/support/TestLevel.h"
#include "equation/cards/Cards.h"
#include "equation/support/Lines.h"
#include "rules/moves/CardSelection.h"

namespace test {
namespace {

using namespace board;
using namespace equation;
using namespace rules;

// A product changes sign through its first factor only, since turning both would cancel out. A sum
// inside the side has each of its terms turned.
TEST(GroupTools, TurningASumTurnsEachTermOnce) {
    TestBench bench;
    TestLevel level(bench, "C1; mult(C2;C3); add(C4;-C5) = Key");
    level.Settle();
    const auto turns = actions::Parallel();
    TurnGroupAdd(level.Left(), *turns);
    level.Actions().Add(turns);
    EXPECT_TRUE(level.RunActions());
    EXPECT_EQ(level.Text(), "-C1; mult(-C2;C3); add(-C4;C5) = Key");
}

// The numbers beside Key are subtracted on the other side and joined with a number there: 9 - 2 -
// 3 = 4. Without one they go across as they are, as -2. With no number beside Key, the answer is
// false and nothing changes.
TEST(GroupTools, TheNumbersOfTheBoxsSideGoAcross) {
    const std::tuple<const char*, bool, const char*> cases[] = {
        {"N2; Key; N3 = N9; C1", true, "Key = C1; N4T"},
        {"N2; Key = C1", false, "Key = C1; -N2T"},
        {"Key = N1; N2", false, "Key = N1; N2"},
    };
    for (const auto& [before, added, after] : cases) {
        TestBench bench;
        TestLevel level(bench, before);
        EXPECT_EQ(SimplifyEqt(level.Left(), level.Right()), added) << before;
        EXPECT_EQ(level.Text(), after);
    }
}

// Picks 0 and 1 are the whole numerator, 2 and 3 the whole denominator. A full row is valid alone,
// as is one card from each row, but not a full row with a card from the other.
TEST(GroupTools, AWholeRowOfAFractionFusesOnlyByItself) {
    const std::pair<std::vector<int>, bool> cases[] = {
        {{0, 1}, true}, {{2, 3}, true}, {{0, 2}, true}, {{0, 1, 2}, false}, {{0, 2, 3}, false}};
    TestBench bench;
    TestLevel level(bench, "div(mult(C1;C2);mult(C3;C4)); C5 = Key");
    level.Settle();
    const auto& fraction = *Cast<CardGroupMult>(level.Left().Get(0));
    for (const auto& [picks, valid] : cases) {
        CardSelection selection;
        for (const int pick : picks) selection.Pick(fraction.GetAllChildRecus().at(pick));
        EXPECT_EQ(CanValidateGP(fraction, selection), valid) << testing::PrintToString(picks);
        // The same picks are refused when the whole side is asked instead of the fraction that
        // holds them.
        EXPECT_FALSE(CanValidateGP(level.Left(), selection));
    }
}

TEST(GroupTools, ACardSpiralsInUnderAHole) {
    TestBench bench;
    TestLevel level(bench, "Key = Hole");
    level.Settle();
    auto& hole = *Cast<CardHole>(level.Right().Get(0));
    const std::size_t drawnBefore = bench.Drawn().commands.size();
    Card* card = level.Left().Get(0)->Clone();
    hole.SetCard(card);
    EXPECT_TRUE(level.RunActions(2.2f));
    EXPECT_TRUE(hole.m_WL2.Contains(card->m_WL2.Position()));
    EXPECT_GT(bench.Drawn().commands.size(), drawnBefore);
    // A copy of the hole doesn't take the card along.
    EXPECT_EQ(hole.Clone()->m_CardSimplified, nullptr);
}

TEST(DebugViews, ShowTheLayoutAndTheBrackets) {
    TestBench bench;
    TestLevel level(bench, "add(C1;C2) = Key");
    SideLayout layout{{{nullptr, {10, 20, 100, 480}}, {nullptr, {200, 20, 72, 72}}}};
    // The height of 480 is cut to 240 and the width follows in proportion, from 100 to 50; the 72
    // by 72 place fits and stays.
    Line_RestrainOnY(layout);
    // The views are drawn from the GUI hook, so it has to be added before Settle runs the frames.
    bench.AddHooks({.onGUI = [&] { OnGUIDebug(layout), OnGUIDisplayDebug(CardFuncBracket::GetInstance()); }});
    level.Settle();
    const auto places = bench.Drawn().Pictures("Images/Fx/EffetSnap");
    ASSERT_EQ(places.size(), 2u);
    EXPECT_TRUE(IsNear(places[0].Bounds(), {10, 20, 50, 240}) && IsNear(places[1].Bounds(), {200, 20, 72, 72}));
    EXPECT_TRUE(bench.Drawn().HasText("bracket state 0 = Alone"));
}

}  // namespace
}  // namespace test
