#include <gtest/gtest.h>

#include "board/history/CardLineHistory.h"
#include "engine/graphics/Screen.h"
#include "rules/RlRuleMgr.h"
#include "shell/support/PlayTable.h"

namespace {

using board::CardLineHistory;
using HistoryMode = CardLineHistory::HistoryMode;

test::LevelText UnguidedLevel(HistoryMode mode, std::string equation) {
    return {.equation = std::move(equation),
            .rules = "Kill0",
            .deck = "x 2",
            .bestSolution = "2",
            .inLine = true,
            .guidance = false,
            .adjust = [mode](levels::LevelPrototype& level) { level.m_HistoryMode = mode; }};
}

TEST(HistoryOnScreen, AnAnswerWrittenFromScratchWinsOnlyOnceItIsStamped) {
    test::PlayTable table{UnguidedLevel(HistoryMode::NoHelp, "x + 0 = 2")};
    table.Bench().RunFor(1);
    table.PressButton("BtValidationEqt");
    table.Settle();
    table.Drag("deck:x", table.Level().board.m_RectBoard1.Center());
    table.Drag("deck:2", table.Level().board.m_RectBoard2.Center());
    table.Bench().RunFor(5);
    ASSERT_EQ(table.Equation(), "x = 2");
    EXPECT_TRUE(table.IsButtonActive("BtFinishLvl"));

    table.PressButton("BtFinishLvl");
    table.Bench().Drag(table.At("deck:2"), table.Level().board.m_RectBoard2.Center());
    table.Bench().RunFor(1);
    EXPECT_EQ(table.Equation(), "x = 2");
    table.AwaitPopup();
    EXPECT_FALSE(table.IsButtonActive("BTTirette"));
}

TEST(HistoryOnScreen, WithoutAFinishButtonTheLoneBoxWinsUnlessTheAnswerIsWrong) {
    using enum HistoryMode;
    for (const HistoryMode mode : {No, NextLineAutomatic, NextLineHighlighted, NextLineCorrection}) {
        SCOPED_TRACE(static_cast<int>(mode));
        test::LevelText level = UnguidedLevel(mode, "x + 3 = 5");
        level.rules = "Kill0 DeckToAdd NAddN";
        level.deck = "-3";
        test::PlayTable table{level};
        table.Drag("deck:-3", "3");
        table.Tap("0");
        table.Bench().RunFor(3);
        ASSERT_EQ(table.Equation(), "x = 5");
        ASSERT_EQ(table.Screen().CurrentState(), test::PlayTable::State::Play);

        table.Drag("deck:-3", "5");
        table.AwaitPopup();
    }
}

TEST(HistoryOnScreen, WhileASolutionIsShownThePanelObeysOnlyItsHand) {
    test::PlayTable table{"Practice/5-11"};
    const std::string start = table.Equation();
    table.Screen().PlaySolution();
    table.Bench().RunFor(1.1f);
    table.PressButton("BtValidationEqt");
    table.Bench().RunFor(0.9f);
    EXPECT_EQ(table.Equation(), start);
    EXPECT_FALSE(table.Shows("retourHisto"));
    EXPECT_TRUE(table.Bench().RunUntil([&] { return table.Level().GetEqtLine()->GetEqCard().empty(); }));
}

void PullShutterOpen(test::PlayTable& table) {
    const engine::Vector2 tab = table.ButtonRect("BTTirette").Center();
    const engine::Rect screen = engine::Screen::PlaceInWindow();
    table.Bench().Drag(tab, {tab.x, screen.y + 0.8f * screen.height}, 0.6f);
    table.Settle();
    ASSERT_EQ(table.Screen().historyManager->m_Shutter.m_HistState, CardLineHistory::State::OPEN);
}

void RollShutterUp(test::PlayTable& table) {
    table.PressButton("BTTirette");
    EXPECT_TRUE(table.Bench().RunUntil([&] { return table.Screen().historyManager->m_Shutter.IsClosed(); }));
    table.Settle();
}

TEST(HistoryOnScreen, ALookAtTheHistoryLeavesTheCardsWhereThePlayerPutThem) {
    test::LevelText level = UnguidedLevel(HistoryMode::NextLineNoCorrection, "x + a = 2");
    level.inLine = false;
    test::PlayTable table{level};
    const engine::Vector2 place = table.At("x");
    PullShutterOpen(table);
    RollShutterUp(table);
    EXPECT_LT(Distance(table.At("x"), place), 1);
}

TEST(HistoryOnScreen, APressOnTheTabPlaysNoCardBeneathIt) {
    for (const bool isPulled : {false, true}) {
        test::LevelText level = UnguidedLevel(HistoryMode::NextLineNoCorrection, "x + a = 0 + 2");
        level.inLine = false;
        test::PlayTable table{level};
        ASSERT_TRUE(table.ButtonRect("BTTirette").Overlaps(table.CardAt("0")->m_WG2));
        isPulled ? PullShutterOpen(table) : table.PressButton("BTTirette");
        table.Bench().RunFor(1);
        EXPECT_EQ(table.Equation(), "x + a = 0 + 2");
    }
}

TEST(HistoryOnScreen, LinesStayOnTheirBandsAndTheTabInReachWhenTheWindowGetsLower) {
    test::PlayTable table{UnguidedLevel(HistoryMode::NextLineNoCorrection, "x + a = 2"),
                          {.width = 768, .height = 1024}};
    table.Bench().RunFor(1);
    PullShutterOpen(table);
    table.Bench().Resize(1024, 576);
    table.Bench().RunFor(1);

    const CardLineHistory& panel = *table.Screen().historyManager;
    const equation::Card* box = panel.m_LEqtTile.back().m_Eqt->Sides()[0]->Get(0);
    EXPECT_NEAR(box->m_WG2.Center().y, panel.TileCentre(panel.TileCount() - 1).y, 1);
    ASSERT_LT(table.ButtonRect("BTTirette").YMax(), 576);
    RollShutterUp(table);
}

TEST(HistoryOnScreen, TheSolutionButtonCoversNothingOfTheNewestTile) {
    test::PlayTable table{UnguidedLevel(HistoryMode::NextLineCorrection, "x + a = 2")};
    table.Restart();
    table.Bench().RunFor(1);
    const CardLineHistory& panel = *table.Screen().historyManager;
    const engine::Vector2 centre = panel.TileCentre(panel.TileCount() - 1);
    const engine::Rect used = engine::Rect::Between({board::EquationTile::LineOrigin(centre).x, 0},
                                                    {board::EquationTile::ReturnButtonRect(centre).XMax(), 100});
    EXPECT_FALSE(table.ButtonRect("ShowSolution").Overlaps(used));
    EXPECT_GE(table.ButtonRect("ShowSolution").x, table.ButtonRect("Back").XMax());
}

TEST(HistoryOnScreen, AJumpBackDuringAFusionTakesItsCardOutOfTheDeck) {
    test::LevelText level = UnguidedLevel(HistoryMode::NextLineCorrection, "x + a + b = 2");
    level.rules = "Kill0 CreateCard";
    level.guidance = true;
    test::PlayTable table{level};
    const engine::Vector2 tool = table.Rules().m_ToolMgr.m_ToolCreateCard.TexRect().Center();
    const engine::Vector2 firstLine = table.Screen().historyManager->TileCentre(CardLineHistory::m_NbrEqtTileVide);
    for (const int frames : {1, 10, 20, 40}) {
        SCOPED_TRACE(frames);
        for (const test::Spot& spot : {test::Spot{tool}, {"a"}, {"b"}}) table.Tap(spot);
        table.Bench().Tap(tool);
        ASSERT_TRUE(table.Bench().RunUntil([&] { return table.Deck() == "x 2 [a + b]"; }))
            << table.Deck() << table.Equation();
        table.Bench().RunFrames(frames);
        table.Bench().Tap(board::EquationTile::ReturnButtonRect(firstLine).Center());
        table.AwaitStart();
        EXPECT_EQ(table.Equation(), level.equation);
        ASSERT_EQ(table.Deck(), "x 2");
    }
}

TEST(HistoryOnScreen, ARestartAtAnyMomentStartsClean) {
    test::PlayTable table{UnguidedLevel(HistoryMode::NextLineNoCorrection, "x + 0 = 2")};
    for (float seconds = 0.2f; seconds < 5; seconds += 0.8f) {
        table.Bench().RunFor(1);
        table.Tap("0");
        table.PressButton(seconds < 1 ? "BtValidationEqt" : "BtFinishLvl");
        table.Bench().RunFor(seconds);
        table.Restart();
        table.Bench().RunFor(1);
        EXPECT_EQ(table.Screen().historyManager->TileCount(), CardLineHistory::m_NbrEqtTileVide + 1);
        EXPECT_TRUE(table.Screen().historyManager->m_Shutter.IsClosed());
        EXPECT_EQ(table.Leftovers(), "");
    }
}

// --- Line by line, where the player decides what a line is

test::LevelText LevelToPackIn(HistoryMode mode, std::string equation) {
    test::LevelText level = UnguidedLevel(mode, std::move(equation));
    level.rules = "Kill0 CreateCard DeckToAdd";
    return level;
}

// Fuses two cards that stand together into one.
void Pack(test::PlayTable& table, const char* first, const char* second) {
    const engine::Vector2 tool = table.Rules().m_ToolMgr.m_ToolCreateCard.TexRect().Center();
    for (const test::Spot& spot : {test::Spot{tool}, {first}, {second}, {tool}}) table.Tap(spot);
}

void HandIn(test::PlayTable& table) {
    table.PressButton("BtValidationEqt");
    table.Bench().RunFor(0.1f);
    table.Settle();
}

std::vector<std::string> Lines(const test::PlayTable& table) {
    std::vector<std::string> lines;
    for (const board::EquationTile& tile : table.Screen().historyManager->m_LEqtTile) {
        if (tile.m_Eqt) lines.push_back(test::Write(tile.m_Eqt));
    }
    return lines;
}

TEST(HistoryOnScreen, UndoGoesBackStepByStepAndTheListWithIt) {
    for (const HistoryMode mode : {HistoryMode::NextLineCorrection, HistoryMode::NextLineNoCorrection}) {
        SCOPED_TRACE(static_cast<int>(mode));
        test::PlayTable table{LevelToPackIn(mode, "x + a + b + 0 + 0 + 0 = 2 + c")};
        table.Bench().RunFor(1);
        const std::function<void()> steps[] = {
            [&] { table.Tap("0"), HandIn(table); },
            [&] { Pack(table, "a", "b"); },
            [&] { table.Tap("0"), HandIn(table); },
            [&] { Pack(table, "2", "c"), HandIn(table); },
            [&] { table.Tap("0"); },
        };
        std::vector<std::pair<std::string, std::vector<std::string>>> past;
        for (const auto& step : steps) {
            past.emplace_back(table.Equation(), Lines(table));
            step();
        }
        ASSERT_EQ(table.Equation(), "x + [a + b] = [2 + c]");
        for (; !past.empty(); past.pop_back()) {
            table.Undo();
            EXPECT_EQ(std::pair(table.Equation(), Lines(table)), past.back());
        }
        EXPECT_FALSE(table.IsButtonActive("UndoMove"));
    }
}

TEST(HistoryOnScreen, PackingDoesNotMakeAWrongLineRight) {
    test::PlayTable table{LevelToPackIn(HistoryMode::NextLineHighlighted, "x + a + b + 0 = 2")};
    table.Bench().RunFor(1);
    table.Drag("deck:2", table.RightOf("right:2"));
    Pack(table, "a", "b");
    table.Bench().RunFor(1);
    ASSERT_EQ(table.Equation(), "x + [a + b] + 0 = 2 + 2");
    EXPECT_TRUE(table.Screen().historyManager->m_BtValidation->m_Greyed);
    table.Tap("0");
    EXPECT_EQ(table.Equation(), "x + [a + b] = 2 + 2");
}

TEST(HistoryOnScreen, AnAnswerCanBeUndoneOnlyOnceItIsFoundWrong) {
    for (const bool isRight : {true, false}) {
        SCOPED_TRACE(isRight);
        test::PlayTable table{LevelToPackIn(HistoryMode::NextLineNoCorrection, "x = a + b + c")};
        table.Bench().RunFor(1);
        Pack(table, "a", "b");
        if (!isRight) table.Drag("deck:2", table.RightOf("c"));
        const std::string answer = table.Equation();
        table.Bench().RunFor(0.2f);
        table.PressButton("BtFinishLvl");
        const board::CardLineHistory& panel = *table.Screen().historyManager;
        table.Bench().RunFrames();
        while (panel.IsReviewing() && !panel.HasEndedLevel()) {
            table.Bench().RunFrames();
            ASSERT_FALSE(table.IsButtonActive("UndoMove") && panel.IsReviewing());
        }
        EXPECT_EQ(table.Equation(), answer);
        if (isRight) {
            table.AwaitPopup();
        } else {
            table.Undo();
            EXPECT_EQ(table.Equation(), "x = [a + b] + c");
        }
    }
}

TEST(HistoryOnScreen, TheReviewTakesTheCardOutOfTheOtherHand) {
    test::LevelText level = UnguidedLevel(HistoryMode::NextLineNoCorrection, "x = 2");
    level.rules = "DeckToAdd";
    test::PlayTable table{level, {.pointer = engine::PointerKind::Touch}};
    table.Bench().RunFor(2);
    table.Press("deck:2");
    table.MoveTo(table.RightOf("right:2"));
    ASSERT_EQ(table.Level().m_LCardInde.size(), 1);
    table.PressButtonWithOtherHand("BtFinishLvl");
    ASSERT_TRUE(table.Screen().historyManager->IsReviewing());
    EXPECT_TRUE(table.Level().m_LCardInde.empty());
    table.Release();
    table.AwaitPopup();
}

// Asks for the solution, and doesn't want it after all.
void HesitateOverTheSolution(test::PlayTable& table) {
    table.PressButton("ShowSolution");
    ASSERT_TRUE(table.Bench().RunUntil([&] { return table.Screen().IsAsking(); }));
    table.PressButton("BTCancel");
    ASSERT_TRUE(table.Bench().RunUntil([&] { return !table.Screen().IsAsking(); }));
    table.Bench().RunFor(0.2f);
}

TEST(HistoryOnScreen, AQuestionFreesNoBoardThatThePanelHolds) {
    const struct {
        HistoryMode mode;
        const char* equation;
        const char* held;
    } cases[] = {
        // Until the right line is handed in.
        {HistoryMode::NextLineHighlighted, "x + a + 0 + 0 = 2", "x + a + 0 = 2"},
        // While the answer is reviewed.
        {HistoryMode::NextLineNoCorrection, "x = 2 + a + 0 + 0", "x = 2 + a + 0"},
    };
    for (const auto& [mode, equation, held] : cases) {
        SCOPED_TRACE(equation);
        const bool isReviewed = mode == HistoryMode::NextLineNoCorrection;
        test::PlayTable table{LevelToPackIn(mode, equation)};
        table.Restart();
        table.Bench().RunFor(1);
        table.Tap("0");
        table.Bench().RunFor(1);
        if (isReviewed) table.PressButton("BtFinishLvl");
        HesitateOverTheSolution(table);
        table.Bench().Tap(table.At("0"));
        table.Bench().Drag(table.At("deck:2"), table.RightOf("right:2"));
        table.Bench().RunFor(1);
        EXPECT_EQ(table.Equation(), held);
        if (isReviewed) {
            table.AwaitPopup();
        } else {
            HandIn(table);
            table.Tap("0");
            EXPECT_EQ(table.Equation(), "x + a = 2");
        }
    }
}

TEST(HistoryOnScreen, TheNextLineMayBeginWhileTheLastOneStillFlies) {
    test::PlayTable table{UnguidedLevel(HistoryMode::NoHelp, "x + 0 = 2")};
    table.Bench().RunFor(1);
    table.PressButton("BtValidationEqt");
    table.Bench().RunFor(0.3f);
    table.Bench().Drag(table.At("deck:x"), table.Level().board.m_RectBoard1.Center(), 0.2f);
    table.Bench().RunFor(2);
    EXPECT_EQ(table.Equation(), "x = ");
}

}  // namespace
