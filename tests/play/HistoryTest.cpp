/*
 * Plays small equations with a history panel over the board and compares the tiles it lists with
 * the lines that were played. HistoryTable joins the two: its hooks update and draw the panel in
 * the frames that the bench runs, so nothing moves unless a test lets time pass. Lines come from
 * gestures or straight from Write, get their tile by themselves or through the panel's buttons,
 * and are read back with Tiles. Settle waits for the board, while Click and QuickDrag leave things
 * in motion for the tests that need to interrupt them.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "board/brackets/CardFuncBracket.h"
#include "board/history/CardLineHistory.h"
#include "engine/graphics/Texture.h"
#include "gui/screen/GUIUtility.h"
#include "play/support/MoveTable.h"

namespace {

using namespace board;
using namespace engine;
using gui::GUIUtility;
using testing::Contains;
using testing::ElementsAre;
using HistoryMode = CardLineHistory::HistoryMode;
using State = CardLineHistory::State;
using Lines = std::vector<std::string>;

// The three stages of one game: cancelling a against -a leads from the first to the second, and
// the same with b to the third.
constexpr const char* kStart = "x + a + -a + b + -b = 2";
constexpr const char* kAfterA = "x + 0 + b + -b = 2";
constexpr const char* kAfterB = "x + 0 + 0 = 2";

test::LevelText LevelIn(HistoryMode mode, std::string equation, bool guidance) {
    // The lambda keeps its own copy of mode, because adjust is called when the level is made,
    // after this function has returned.
    return {.equation = std::move(equation),
            .rules = "XMinusX Kill0 DeckToAdd",
            .deck = "c",
            .inLine = true,
            .guidance = guidance,
            .adjust = [mode](levels::LevelPrototype& level) { level.m_HistoryMode = mode; }};
}

// A table with a history panel over it, whose first tile is there.
class HistoryTable : public test::MoveTable {
public:
    // Guidance is on for the modes that the enum lists before NextLineCorrection, and off from
    // there on. A test that needs another pairing uses the constructor below.
    explicit HistoryTable(HistoryMode mode, std::string equation = kStart, test::BenchSettings settings = {})
        : HistoryTable(LevelIn(mode, std::move(equation), mode < HistoryMode::NextLineCorrection), settings) {}

    explicit HistoryTable(const test::LevelText& level, test::BenchSettings settings = {})
        : MoveTable(level, settings) {
        panel = std::make_unique<CardLineHistory>(Level());
        // The hooks look at panel anew in each frame, since a test may replace or remove it.
        // Buttons are updated first, so the panel works with their state of the same frame.
        Bench().AddHooks({.fixedUpdate = {},
                          .update =
                              [this] {
                                  gui::ButtonManager::Instance().Update();
                                  if (panel) panel->Update();
                              },
                          .onGUI = [this] { panel ? panel->OnGUI() : void(); }});
        // Long enough for the first tile to arrive; its sounds are then dropped, so that a test
        // hears just its own.
        Bench().RunFor(1.1f);
        TakeSounds();
    }

    float HistoryPanelOffset() const override { return panel ? panel->Depth() : 0; }

    // Each with its mark, and "(stuck)" if there is no way back to it.
    Lines Tiles() const {
        Lines lines;
        for (const EquationTile& tile : panel->m_LEqtTile) {
            if (!tile.m_Eqt) continue;
            // No picture means that the line wasn't judged, the tick means right and another
            // picture wrong. A wrong line without a way back thus reads "x = 3 + 1 wrong (stuck)".
            const bool isTicked = tile.m_TxtResult == Texture::Load("Images/Fx/Tick64");
            const char* mark = !tile.m_TxtResult ? "" : isTicked ? " right" : " wrong";
            lines.push_back(test::Write(tile.m_Eqt) + mark + (tile.m_AllowRedo ? "" : " (stuck)"));
        }
        return lines;
    }

    // line counts as in Tiles, with 0 for the starting equation; m_NbrEqtTileVide skips the empty
    // tiles ahead of it.
    Vector2 ReturnButton(int line) const {
        return EquationTile::ReturnButtonRect(panel->TileCentre(CardLineHistory::m_NbrEqtTileVide + line)).Center();
    }
    Vector2 Tab() const { return panel->m_Shutter.m_BtTirette->GetTrueRect2().Center(); }
    State ShutterState() const { return panel->m_Shutter.m_HistState; }

    // These don't wait for the board.
    void Click(const gui::ButtonPtr& button) {
        Bench().RunFrames(2);
        Bench().Tap(button->GetTrueRect().Center());
    }
    void QuickDrag(const test::Spot& from, const test::Spot& to) {
        // Looked up before the press, because the target may shift once a card is picked up. The
        // two frames before the release let the board see the finger resting there.
        const Vector2 goal = At(to);
        Press(from);
        MoveTo(goal, 0.2f);
        Bench().RunFrames(2);
        Release();
    }
    void PullOpen() {
        // The finger goes 150 further down than the depth at which the open shutter comes to rest,
        // which is the screen height less 300.
        QuickDrag(Tab(), Vector2{550, GUIUtility::IpadScreen().y - 150});
        Bench().RunFrames(2);
    }
    void JumpTo(int line) {
        PullOpen();
        Tap(ReturnButton(line));
        Bench().RunUntil([this] { return ShutterState() == State::CLOSE; });
    }
    // Any line, as a player without guidance may come to it.
    void Write(const std::string& equation) {
        // A throwaway level serves to read the equation, and its line is cloned because that level
        // is gone after this statement. The line then goes through the same running phase as a
        // move, which Settle waits out.
        Level().m_EqtLineList.ReplaceLiveLine(test::MakeLevel({equation})->m_EqtLine->Clone());
        Level().EnterActionRunning();
        Settle();
    }
    void HandIn(const std::string& equation) {
        Write(equation);
        Click(panel->m_BtValidation);
        Settle();
    }
    void FinishWith(const std::string& equation) {
        Write(equation);
        Click(panel->m_BtFinish);
        // User control is on before the check begins, so waiting for it alone would return at
        // once. It has to be seen going off first and then coming back.
        EXPECT_TRUE(Bench().RunUntil([this] { return !panel->m_Shutter.m_UserControl; }));
        EXPECT_TRUE(Bench().RunUntil([this] { return panel->m_Shutter.m_UserControl; }));
    }

    // Belongs to this class and not to MoveTable, so it is destroyed before the level it was made
    // from.
    std::unique_ptr<CardLineHistory> panel;
};

// Matches part of the name and keeps one entry for each time the sound was played, so the size of
// the result is a count.
std::vector<float> TimesOf(test::TestBench& bench, std::string_view sound) {
    std::vector<float> times;
    for (const test::PlayedSound& played : bench.Sounds()) {
        if (played.name.find(sound) != std::string::npos) times.push_back(played.time);
    }
    return times;
}

TEST(History, EachModeShowsItsOwnButtons) {
    const struct {
        HistoryMode mode;
        Lines pictures;
    } cases[] = {
        {HistoryMode::No, {}},
        {HistoryMode::NextLineAutomatic, {"btnVolet"}},
        {HistoryMode::NextLineHighlighted, {"btnVolet", "validerOff"}},
        {HistoryMode::NextLineCorrection, {"btnVolet", "valider"}},
        {HistoryMode::NextLineNoCorrection, {"btnVolet", "valider", "finishOff"}},
        {HistoryMode::NoHelp, {"btnVolet", "valider", "finishOff"}},
    };
    for (const auto& [mode, pictures] : cases) {
        HistoryTable table{mode};
        Lines shown;
        // The order of this list decides the order in shown, so the expected pictures above have
        // to follow it.
        for (const char* picture : {"btnVolet", "valider", "validerOff", "finishOn", "finishOff"}) {
            if (table.Shows(picture)) shown.emplace_back(picture);
        }
        EXPECT_EQ(shown, pictures) << static_cast<int>(mode);
        EXPECT_EQ(table.Tiles(), mode == HistoryMode::No ? Lines{} : Lines{kStart});
    }
}

TEST(History, EveryMoveFliesInAndUndoTakesItOut) {
    HistoryTable table{HistoryMode::NextLineAutomatic};
    table.Drag("a", "-a");
    EXPECT_THAT(table.TakeSounds(), testing::IsSupersetOf({"A_CardsToBox", "A_3rd_star_sound"}));
    table.Drag("b", "-b");
    EXPECT_THAT(table.Tiles(), ElementsAre(kStart, "x + 0 + b + -b = 2 right", "x + 0 + 0 = 2 right"));

    table.Undo();
    EXPECT_THAT(table.Tiles(), ElementsAre(kStart, "x + 0 + b + -b = 2 right"));
    table.Undo();
    // One undo more than there were moves: the tile of the starting equation must stay.
    table.Undo();
    EXPECT_THAT(table.Tiles(), ElementsAre(kStart));
}

TEST(History, ATileShowsTheLineThatFlewHoweverQuickTheNextMove) {
    HistoryTable table{HistoryMode::NextLineAutomatic, "x + 0 + 0 = 2"};
    for (int zero = 0; zero < 2; ++zero) {
        // Takes the last term off the left side without a gesture and stores the line, twice
        // within 0.2 seconds of each other. The first tile is still to come when the second line
        // is made, and must show "x + 0 = 2" nevertheless.
        table.Level().GetEqtLine()->LeftSideGroupAdd()->m_LEqtGroupElt.pop_back();
        table.Level().m_EqtLineList.AddNewLine();
        table.Bench().RunFor(0.2f);
    }
    table.Settle();
    EXPECT_THAT(table.Tiles(), ElementsAre("x + 0 + 0 = 2", "x + 0 = 2 right", "x = 2 right"));
}

TEST(History, ALineUndoneInFlightGetsNoTileEvenIfItsPlaceIsTakenAgain) {
    HistoryTable table{HistoryMode::NextLineAutomatic};
    table.Drag("a", "-a");
    table.QuickDrag("b", "-b");
    // The start has place 0 and the line after a has place 1, so this stops as soon as the line
    // after b is stored, before its tile has come. The undo frees place 2, and Write fills it with
    // a different line.
    ASSERT_TRUE(table.Bench().RunUntil([&] { return table.Level().m_EqtLineList.LastStoredPlace() == 2; }));
    table.Level().Undo();
    table.Write("x + b + -b = 2");
    EXPECT_THAT(table.Tiles(), ElementsAre(kStart, "x + 0 + b + -b = 2 right", "x + b + -b = 2 right"));
}

TEST(History, UndoingALineThatGotNoTileLeavesTheOthers) {
    HistoryTable table{HistoryMode::NextLineAutomatic};
    table.Drag("a", "-a");
    // True for whatever x is, so it has lost the solution x = 2. It gets the wrong sound and no
    // tile but can still be undone, and that undo must not take the tile of the line before.
    table.Write("x*0 = 0");
    EXPECT_THAT(table.TakeSounds(), Contains("A_WrongSolution_tuer1"));
    table.Undo();
    EXPECT_THAT(table.Tiles(), ElementsAre(kStart, "x + 0 + b + -b = 2 right"));
}

TEST(History, AJumpBackRestoresLineMovesAndUndoAtOnce) {
    HistoryTable table{HistoryMode::NextLineAutomatic};
    table.Drag("a", "-a");
    table.Drag("b", "-b");
    table.JumpTo(1);
    EXPECT_EQ(table.Equation(), kAfterA);
    EXPECT_EQ(table.Moves(), 1);
    EXPECT_EQ(table.Leftovers(), "");

    table.Tap("0");
    EXPECT_THAT(table.Tiles(), ElementsAre(kStart, "x + 0 + b + -b = 2 right", "x + b + -b = 2 right"));
    // One undo for the tapped 0 and one for the line that was jumped to. If the jump had left the
    // line after b in the undo list, two would not reach the start.
    table.Undo();
    table.Undo();
    EXPECT_EQ(table.Equation(), kStart);
}

TEST(History, ATileKnowsItsPlaceWhenNotEveryLineWasHandedIn) {
    // Guidance is asked for here, so each move is stored for undo while only a line that is handed
    // in gets a tile.
    HistoryTable table{LevelIn(HistoryMode::NextLineCorrection, kStart, true)};
    table.Drag("a", "-a");
    table.Drag("b", "-b");
    table.Click(table.panel->m_BtValidation);
    table.Settle();
    table.Tap("0");
    // Tile 1 is the line of place 2, since the line after a was not handed in. A jump that took
    // the tile's number for the place would end at kAfterA with one move.
    table.JumpTo(1);
    EXPECT_EQ(table.Equation(), kAfterB);
    EXPECT_EQ(table.Moves(), 2);
    table.Undo();
    EXPECT_EQ(table.Equation(), kAfterA);
}

TEST(History, PastBubblesTakeNoCards) {
    HistoryTable table{HistoryMode::NextLineAutomatic, "x + 2*(a + b) = 2"};
    // The panel shows the same bracket in its tile, but only the one on the board may be found as
    // a target.
    EXPECT_EQ(CardFuncBracket::GetInstance().GetListBracket(CardFuncBracket::Filter::All).size(), 1u);
}

TEST(History, AHighlightedLineMustBeHandedInOrUndone) {
    HistoryTable table{HistoryMode::NextLineHighlighted};
    const gui::ButtonPtr button = table.panel->m_BtValidation;
    const auto cancelAndWait = [&](const char* card, const char* opposite) {
        table.QuickDrag(card, opposite);
        // The button loses its grey when the new line can be handed in. An ASSERT in a lambda only
        // leaves the lambda, not the test.
        ASSERT_TRUE(table.Bench().RunUntil([&] { return !button->m_Greyed; }));
        table.Bench().RunFor(0.3f);
    };
    cancelAndWait("a", "-a");
    EXPECT_GT(button->m_Scale.x, 1.2f);
    // The line after a is still waiting, so this drag must change nothing and leave no pile of
    // actions behind.
    table.QuickDrag("b", "-b");
    table.Bench().RunFor(1);
    EXPECT_EQ(table.Equation(), kAfterA);
    EXPECT_LE(table.Actions().GetNbAction(), 1);

    table.Click(button);
    // The second click comes before the first has settled, and must not list the line again.
    table.Click(button);
    table.Settle();
    EXPECT_THAT(table.Tiles(), ElementsAre(kStart, "x + 0 + b + -b = 2 right"));

    cancelAndWait("b", "-b");
    // The other way out: the waiting line is taken back, and with nothing to hand in the button is
    // grey again.
    table.Undo();
    EXPECT_EQ(table.Equation(), kAfterA);
    EXPECT_TRUE(button->m_Greyed);
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(History, AWrongLineIsCrossedOutAndNotTaken) {
    HistoryTable table{HistoryMode::NextLineCorrection, "x + 1 = 3"};
    // The start gives x = 2, so this line is wrong. Its cross is there after 0.8 seconds and gone
    // after 1.1, and it gets no tile.
    table.Write("x = 3");
    table.Click(table.panel->m_BtValidation);
    table.Bench().RunFor(0.8f);
    EXPECT_TRUE(table.Shows("Images/Fx/Cross64"));
    table.Bench().RunFor(0.3f);
    EXPECT_FALSE(table.Shows("Images/Fx/Cross64"));

    table.HandIn("x = 2");
    EXPECT_THAT(table.Tiles(), ElementsAre("x + 1 = 3", "x = 2 right"));
}

TEST(History, ALineIsHandedInOnlyBetweenMoves) {
    const test::LevelText levels[] = {
        {.equation = "a*b = x", .rules = "TurnInMult", .guidance = false},
        {.equation = "a + b = x", .rules = "DeckToMult:manual", .deck = "c"},
    };
    for (const test::LevelText& text : levels) {
        SCOPED_TRACE(text.rules);
        test::LevelText level = text;
        level.inLine = true;
        level.adjust = [](levels::LevelPrototype& one) { one.m_HistoryMode = HistoryMode::NextLineNoCorrection; };
        HistoryTable table{level};
        // The level without a deck gets two taps 0.05 seconds apart on its product, the other one
        // a card from the deck. Both leave a move unfinished when the button is clicked, so the
        // click must list nothing.
        if (level.deck.empty()) {
            const Vector2 place = table.At("a");
            table.Bench().Finger().Tap(place).Wait(0.05f).Tap(place);
            table.Bench().RunFinger();
        } else {
            table.Drag("deck:c", table.RightOf("x"));
        }
        table.Click(table.panel->m_BtValidation);
        table.Settle();
        EXPECT_THAT(table.Tiles(), ElementsAre(level.equation));
    }
}

TEST(History, WithoutHelpEachLineStartsFromAnEmptyBoard) {
    HistoryTable table{HistoryMode::NoHelp, "x + 1 = 3"};
    table.HandIn("x = 7");
    // The right answer is 2, yet the tile carries no mark, because in this mode a line is not
    // judged when it is handed in.
    EXPECT_THAT(table.Tiles(), ElementsAre("x + 1 = 3", "x = 7"));
    EXPECT_THAT(table.Level().GetEqtLine()->GetEqCard(), testing::IsEmpty());

    // With no card left to aim at, the drop goes to the middle of the left board and starts that
    // side anew. The jump back must then clear this card away as well.
    table.Drag("deck:c", table.Level().board.m_RectBoard1.Center());
    EXPECT_EQ(table.Level().GetEqtLine()->LeftSideGroupAdd()->Count(), 1);
    table.JumpTo(0);
    EXPECT_EQ(table.Equation(), "x + 1 = 3");
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(History, ALineIsListedOnceHoweverOftenItIsHandedIn) {
    for (const HistoryMode mode :
         {HistoryMode::NextLineCorrection, HistoryMode::NextLineNoCorrection, HistoryMode::NoHelp}) {
        SCOPED_TRACE(static_cast<int>(mode));
        HistoryTable table{mode, "x + 1 = 3"};
        // Two clicks in a row, the second while the first is still being dealt with, and a third
        // once all is quiet. With NoHelp the board is empty by then, so the later clicks have no
        // line to hand in.
        const auto handInThrice = [&] {
            table.Click(table.panel->m_BtValidation);
            table.Click(table.panel->m_BtValidation);
            table.Settle();
            table.Click(table.panel->m_BtValidation);
            table.Settle();
            EXPECT_EQ(table.Level().GetEqtLine()->GetEqCard().empty(), mode == HistoryMode::NoHelp);
        };
        handInThrice();
        // The starting equation has its tile already, so handing it in adds none.
        EXPECT_EQ(table.Tiles().size(), 1u);
        table.Write("x = 2");
        handInThrice();
        EXPECT_EQ(table.Tiles().size(), 2u);
        // This mode has no finish button, as the first test shows.
        if (mode == HistoryMode::NextLineCorrection) continue;
        table.FinishWith("x = 2");
        EXPECT_THAT(table.Tiles(), ElementsAre("x + 1 = 3", "x = 2 right"));
    }
}

TEST(History, TheShutterFollowsTheFingerOnAnyWindow) {
    for (const test::BenchSettings window : {test::BenchSettings{},
                                             {.width = 1920, .height = 1080},
                                             {.width = 640, .height = 480, .pointer = PointerKind::Touch}}) {
        SCOPED_TRACE(window.width);
        HistoryTable table{HistoryMode::NextLineAutomatic, kStart, window};
        const float restingY = table.At("x").y;
        table.Press(table.Tab());
        table.MoveTo(Vector2{300, 250});
        table.Bench().RunFrames();
        EXPECT_NEAR(table.panel->Depth(), 250, 2);
        // The board gives way by half of what the shutter travels: from 50 to 250 is 200, and the
        // card moves 100.
        EXPECT_NEAR(table.At("x").y - restingY, 100, 2);
        table.Release();
        table.Bench().RunFor(1);
        // A finger that lets go at 250 has not pulled far enough, so the shutter falls back to its
        // resting depth of 50.
        EXPECT_EQ(table.ShutterState(), State::CLOSE);
        EXPECT_EQ(table.panel->Depth(), 50);

        table.PullOpen();
        table.Bench().RunFor(1);
        EXPECT_EQ(table.ShutterState(), State::OPEN);
        EXPECT_EQ(table.panel->Depth(), GUIUtility::IpadScreen().y - 300);
        table.Tap(table.Tab());
        table.Bench().RunFor(1);
        EXPECT_EQ(table.ShutterState(), State::CLOSE);
    }
}

TEST(History, AFingerScrollsTheOpenShutter) {
    HistoryTable table{HistoryMode::NextLineAutomatic, kStart, {2048, 1536, 60, PointerKind::Touch}};
    table.PullOpen();
    const float newest = table.ReturnButton(0).y;
    table.QuickDrag(Vector2{200, 100}, Vector2{200, 300});
    table.Bench().RunFor(0.5f);
    EXPECT_NEAR(table.ReturnButton(0).y, newest + 200, 2);
    // The finger goes 400 up, but the first drag moved the tiles by only 200, so the list must
    // stop at its newest line instead of running on.
    table.QuickDrag(Vector2{200, 450}, Vector2{200, 50});
    EXPECT_EQ(table.ReturnButton(0).y, newest);
}

TEST(History, TheOpenShutterHasABarToScrollBy) {
    HistoryTable table{HistoryMode::NextLineAutomatic, kStart};
    table.PullOpen();
    const float newest = table.ReturnButton(0).y;
    // Pulling the bar up moves the tiles down, the opposite of a finger on the tiles themselves.
    table.QuickDrag(Vector2{1018, 450}, Vector2{1018, 20});
    EXPECT_GT(table.ReturnButton(0).y, newest + 100);
}

TEST(History, RightLinesAreTickedAndStamped) {
    HistoryTable table{HistoryMode::NextLineNoCorrection, "x + 1 = 3", {.width = 1280, .height = 720}};
    table.HandIn("x = 3 + -1");
    table.FinishWith("x = 2");
    EXPECT_THAT(table.Tiles(), ElementsAre("x + 1 = 3", "x = 3 + -1 right", "x = 2 right"));
    // Two lines are checked and the start is not, so this is two strokes of the marker for each.
    EXPECT_EQ(TimesOf(table.Bench(), "Snd_Marqueur").size(), 4u);
    EXPECT_FALSE(table.panel->HasEndedLevel());

    // The stamp follows after the player has control again: half a second later it is drawn, and
    // another half second on it has sounded, its picture is gone and the level has ended.
    table.Bench().RunFor(0.5f);
    const auto stamps = table.Bench().Drawn().Pictures("Images/Fx/approuved");
    ASSERT_EQ(stamps.size(), 1u);
    EXPECT_EQ(stamps.front().Bounds(), GUIUtility::AdaptToScreenRect(Rect::Around({512, 388}, {300, 200})));
    table.Bench().RunFor(0.5f);
    EXPECT_EQ(TimesOf(table.Bench(), "Stamp").size(), 1u);
    EXPECT_TRUE(table.panel->HasEndedLevel());
    EXPECT_FALSE(table.Shows("Images/Fx/approuved"));
}

TEST(History, TheReviewStopsAtAWrongLineAndTheNextOneStillChecksTheAnswer) {
    HistoryTable table{HistoryMode::NextLineNoCorrection, "x + 1 = 3"};
    table.HandIn("x = 3 + -1");
    table.HandIn("x = 3 + 1");
    table.FinishWith("x = 4");
    // The check goes down the list and stops at 3 + 1, which is 4 and not 2. The line after it
    // therefore has no mark, and there is no way back to either.
    EXPECT_THAT(table.Tiles(),
                ElementsAre("x + 1 = 3", "x = 3 + -1 right", "x = 3 + 1 wrong (stuck)", "x = 4 (stuck)"));
    EXPECT_EQ(table.ShutterState(), State::OPEN);

    table.Tap(table.Tab());
    table.Bench().RunFor(1);
    // The wrong line was found the last time, but this answer was not yet looked at. It must be
    // judged now and must not end the level.
    table.FinishWith("x = 4");
    EXPECT_FALSE(table.panel->m_LevelEnded);
    EXPECT_THAT(TimesOf(table.Bench(), "Stamp"), testing::IsEmpty());

    // Tapped without pulling the shutter open, so it has to be open after this second check too.
    table.Tap(table.ReturnButton(1));
    table.Bench().RunFor(1);
    EXPECT_EQ(table.Equation(), "x = 3 + -1");
    table.FinishWith("x = 2");
    EXPECT_TRUE(table.panel->m_LevelEnded);
}

TEST(History, WhereLinesWereCheckedAsTheyCameOnlyTheLastIsReviewed) {
    HistoryTable table{HistoryMode::NextLineCorrection, "x + 1 = 3"};
    // The mode doesn't offer the finish button by itself, so the test switches it on.
    table.panel->m_BtFinish->m_Activated = true;
    table.FinishWith("x = 4");
    EXPECT_EQ(table.ShutterState(), State::CLOSE);
    EXPECT_FALSE(table.panel->HasEndedLevel());
    table.FinishWith("x = 2");
    EXPECT_TRUE(table.panel->HasEndedLevel());
}

TEST(History, APanelMayGoAtAnyMoment) {
    HistoryTable table{HistoryMode::NextLineNoCorrection, "x = 2"};
    // Each round lets the animation run 0.4 seconds longer before the panel is replaced. The
    // rounds at 0, 0.4 and 0.8 interrupt a line being handed in, the later ones the check at the
    // end.
    for (float seconds = 0; seconds < 8; seconds += 0.4f) {
        table.Bench().RunFor(1.1f);
        table.Click(seconds < 1 ? table.panel->m_BtValidation : table.panel->m_BtFinish);
        table.Bench().RunFor(seconds);
        // The new panel is made before the old one is destroyed, so for a moment both have buttons
        // of the same names. The old one must not take the new one's buttons away with it.
        table.panel = std::make_unique<CardLineHistory>(table.Level());
        table.Settle();
        EXPECT_EQ(gui::ButtonManager::Instance().GetButton("BtFinishLvl"), table.panel->m_BtFinish);
        EXPECT_EQ(table.Leftovers(), "");
    }
    table.panel.reset();
    EXPECT_FALSE(gui::ButtonManager::Instance().IsButtonPresent("BTTirette"));
}

}  // namespace
