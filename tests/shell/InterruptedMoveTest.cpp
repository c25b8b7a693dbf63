/*
 * Disturbs equation moves while they are still being carried out, and checks that the board comes
 * to rest in a known state with nothing left over. Each test builds its level from one row of the
 * move table. The shared routine makes a first move, starts the row's own move, lets a few frames
 * pass and then calls the disturbance that the test has passed in. The gestures return while the
 * board may still be moving, so the disturbance lands inside the move.
 */
#include <gtest/gtest.h>

#include <functional>
#include <string>

#include "board/history/CardLineHistory.h"
#include "shell/support/PlayTable.h"

namespace test {
namespace {

using namespace engine;
using board::CardLineHistory;
using levels::LevelPrototype;
using Side = Table::Side;

// A move whose gesture ends without waiting for its animation.
struct Move {
    // Is added to the level's rules and also names the test case, so it has to be unique and made
    // of letters, digits or underscores.
    std::string rule;
    std::string equation;
    std::function<void(PlayTable&)> begin;
};

// GoogleTest finds this by argument-dependent lookup and prints the equation for a failing row.
void PrintTo(const Move& move, std::ostream* out) {
    *out << move.equation;
}

void Drop(PlayTable& table, const Spot& from, const Spot& to) {
    // Looked up before the press, so that nothing the press does to the cards can shift the goal.
    const Vector2 goal = table.At(to);
    table.Press(from);
    // Takes 0.1 longer than the swipe limit, so that the gesture counts as a drag.
    table.MoveTo(goal, gui::MouseController::m_SwipeMaxDuration_Soft + 0.1f);
    table.Release();
}

void TapTwice(PlayTable& table, const Spot& spot) {
    table.Bench().Finger().Tap(table.At(spot)).Wait(0.05f).Tap(table.At(spot));
    table.Bench().RunFinger();
}

void TapOnce(PlayTable& table, const Spot& spot) {
    // Longer than the 0.05 between the two taps above. The move begins within this wait, before
    // the caller counts its frames.
    constexpr float kUntilNoSecondTapCanCome = 0.17f;
    table.Bench().Tap(table.At(spot));
    table.Bench().RunFor(kUntilNoSecondTapCanCome);
}

// No row uses the letter e, because the level puts "e + -e" in front of each equation for the
// first move.
const Move kMoves[] = {
    {"XMinusX", "x + a + -a = 2", [](PlayTable& t) { Drop(t, "a", "-a"); }},
    {"XDivX", "3*x/3 = 2", [](PlayTable& t) { Drop(t, "3#2", "3"); }},
    {"Kill0", "x + a = 0*b*c", [](PlayTable& t) { TapTwice(t, "right:0"); }},
    {"Kill1", "1*a*x = 2", [](PlayTable& t) { TapOnce(t, "1"); }},
    {"NAddN", "x + a = 2 + 3", [](PlayTable& t) { Drop(t, "2", "3"); }},
    {"NMultN", "x + a = 2*3", [](PlayTable& t) { Drop(t, "2", "3"); }},
    {"NXAddNX", "2*x + 3*x = 1", [](PlayTable& t) { Drop(t, "x", "x#2"); }},
    {"SplitN", "x + 4 = 7", [](PlayTable& t) { TapTwice(t, "4"); }},
    {"TurnInMult", "-2*x = a", [](PlayTable& t) { TapTwice(t, "x"); }},
    {"ChangeSide", "x + a = 5", [](PlayTable& t) { Drop(t, "5", t.EmptySpot(Side::Left)); }},
    {"MoveToBubble", "x + b + (a) = 1", [](PlayTable& t) { Drop(t, "b", "a"); }},
    {"DeckToAdd", "x + a = b", [](PlayTable& t) { Drop(t, "deck:c", t.EmptySpot(Side::Left)); }},
    {"DeckToMult", "x/c = d", [](PlayTable& t) { Drop(t, "deck:c", t.RightOf("d")); }},
    {"DeckToDiv", "c*x = d", [](PlayTable& t) { Drop(t, "deck:c", t.Under("d")); }},
    {"Distribute3", "a*(x + c) = 2", [](PlayTable& t) { Drop(t, "a", t.Above("(x + c)", 0)); }},
    {"Factorize3", "(x*a + x*b) = 2", [](PlayTable& t) { Drop(t, "x", t.Above("(x*a + x*b)", 0)); }},
};

// Each move comes after a first one, so that the undo button is there.
class InterruptedMove : public testing::TestWithParam<Move> {
protected:
    // Breaks into the move early and late. The board must then come to rest as `expected`, with nothing left over.
    void Interrupt(const std::string& expected, const std::function<void()>& interrupt) {
        // Both passes play on the same table, so each has to end on the level's starting equation.
        for (const int frames : {1, 20}) {
            SCOPED_TRACE(frames);
            // Turns "e + -e + ..." into "0 + ...".
            table.Drag("e", "-e");
            const std::string before = table.Equation();
            GetParam().begin(table);
            table.Bench().RunFrames(frames);
            // A changed equation or a moving board proves that the gesture worked. Otherwise the
            // disturbance would have nothing to disturb.
            ASSERT_TRUE(table.Equation() != before || !table.IsAtRest()) << "the move was not made";

            interrupt();
            table.AwaitStart();
            EXPECT_EQ(table.Equation(), expected);
            EXPECT_EQ(table.Leftovers(), "");
            // If only the row's move is gone, the first one still stands: "0 + x + a = 5" goes
            // back to "e + -e + x + a = 5" for the next pass.
            if (expected != level.equation) table.Undo();
        }
    }

    const LevelText level{.equation = "e + -e + " + GetParam().equation,
                          .rules = "XMinusX " + GetParam().rule,
                          .deck = "c",
                          .bestSolution = "0",
                          .inLine = true,
                          .adjust = [](LevelPrototype& prototype) {
                              prototype.m_HistoryMode = LevelPrototype::HistoryMode::NextLineCorrection;
                              prototype.m_FxDrawBox = prototype.m_FxDrawXParticles = prototype.m_FxShowChains = true;
                          }};
    // Stays below the level, since members are built in the order of their declaration.
    PlayTable table{level};
};

TEST_P(InterruptedMove, IsTakenBackByUndo) {
    Interrupt("0 + " + GetParam().equation, [&] {
        table.PressButton("UndoMove");
        // Hands that would have brought more cards are on their way by then.
        table.Bench().RunFor(0.3f);
        EXPECT_TRUE(table.Level().m_LCardInde.empty()) << "a card still flies";
    });
}

TEST_P(InterruptedMove, IsGoneAfterAJumpBack) {
    Interrupt(level.equation, [&] {
        // The first line of the history is the starting equation, so this jump takes back the
        // first move too.
        const Vector2 firstLine = table.Screen().historyManager->TileCentre(CardLineHistory::m_NbrEqtTileVide);
        table.Bench().Tap(board::EquationTile::ReturnButtonRect(firstLine).Center());
    });
}

TEST_P(InterruptedMove, IsFinishedBeforeTheSolutionIsOffered) {
    table.Restart();
    Interrupt("0 + " + GetParam().equation, [&] {
        table.PressButton("ShowSolution");
        // A failure here leaves only the lambda, and the checks in Interrupt still run.
        ASSERT_TRUE(table.Bench().RunUntil([&] { return table.Screen().IsAsking(); }));
        table.PressButton("BTCancel");
        table.Settle();
        if (!table.Level().IsMoveHalfDone()) EXPECT_EQ(table.Leftovers(), "");
        table.Undo();
    });
}

TEST_P(InterruptedMove, IsGoneAfterARestart) {
    Interrupt(level.equation, [&] { table.PressButton("ReplayLevel"); });
}

TEST_P(InterruptedMove, IsGoneAfterLeavingAndComingBack) {
    Interrupt(level.equation, [&] { table.Enter({.typed = level}); });
}

INSTANTIATE_TEST_SUITE_P(EveryKind, InterruptedMove, testing::ValuesIn(kMoves),
                         [](const auto& row) { return row.param.rule; });

}  // namespace
}  // namespace test
