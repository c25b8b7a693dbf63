/*
 * Plays whole levels by simulated gestures and compares the equation, the number of moves, the
 * deck and what is left over on the table. MoveTable starts a level, and its Tap and Drag carry a
 * move through to its end; the tests that interrupt a move use Press, MoveTo and Release or go to
 * the bench directly. Some state lies outside the single level, such as the input block, a static
 * flag and the current card arena, so several tests start levels one after another and check that
 * nothing is carried over.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "actions/Compose.h"
#include "board/animations/ActionBlockInput.h"
#include "play/support/MoveTable.h"

namespace test {
namespace {

using board::ActionBlockInput;
using engine::Vector2;
using levels::LevelPrototype;

TEST(LevelController, ALevelIsPlayedToItsWinOnAnyScreenAndAtAnyFrameRate) {
    const BenchSettings devices[] = {
        {1024, 768, 60, engine::PointerKind::Mouse},
        {1920, 1080, 30, engine::PointerKind::Mouse},
        {2048, 1536, 60, engine::PointerKind::Touch},
    };
    for (const BenchSettings& device : devices) {
        for (const bool inLine : {false, true}) {
            SCOPED_TRACE(testing::Message() << device.width << (inLine ? " in line" : " free"));
            MoveTable table{{.equation = "2*x/2 + a + -a = b", .rules = "XMinusX XDivX Kill0 Kill1", .inLine = inLine},
                            device};
            table.Drag("a", "-a");
            table.Tap("0");
            // Two cards are written 2, and #2 tells the second from the first. Together they
            // become the 1 that the next tap removes.
            table.Drag("2#2", "2");
            table.Tap("1");
            EXPECT_EQ(table.Equation(), "x = b");
            EXPECT_EQ(table.Moves(), 4);
            EXPECT_TRUE(board::LevelFunc::IsWon());

            // The same four moves backwards, one undo for each, until the start has nothing before
            // it.
            for (const char* earlier : {"1*x = b", "2*x/2 = b", "2*x/2 + 0 = b", "2*x/2 + a + -a = b"}) {
                table.Undo();
                EXPECT_EQ(table.Equation(), earlier);
            }
            EXPECT_FALSE(table.Level().m_EqtLineList.CanUndo());
        }
    }
}

TEST(LevelController, TheTapThatChoseTheLevelPlaysNoCard) {
    const LevelText level{"x + 0 = 1", "Kill0"};
    MoveTable table{level};
    // Noted before the restart, so that the tap goes where the card will be without first waiting
    // for the new level.
    const Vector2 zero = table.At("0");

    table.Actions().kill();
    table.Level().Start(MakeLevel(level));
    table.Bench().RunFor(0.2f);
    table.Tap(zero);
    EXPECT_EQ(table.Equation(), "x + 0 = 1");
}

TEST(LevelController, UndoDuringAnAnimationTakesBackThatMoveAlone) {
    MoveTable table{{"x + 0 + 0*a*b = 1", "Kill0"}};
    table.Tap("0");
    // Tapped through the bench, which doesn't wait for the move to end. Half a second later the
    // equation has already changed, and the undo must take back this move but not the one before.
    table.Bench().Tap(table.At("0"));
    table.Bench().RunFor(0.5f);
    ASSERT_EQ(table.Equation(), "x = 1");

    table.Undo();
    EXPECT_EQ(table.Equation(), "x + 0*a*b = 1");
    EXPECT_EQ(table.Moves(), 1);
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(LevelController, UndoInTheMiddleOfADragEndsItForGood) {
    MoveTable table{{"x + a + -a = b + 0", "XMinusX Kill0"}};
    // A finished move, so that the undo has something to take back while the finger holds a card.
    table.Tap("0");
    table.Press("a");
    table.MoveTo("-a");

    table.Level().Undo();
    table.Bench().RunFor(0.5f);
    // The finger lifts over -a, but its drag ended with the undo, so nothing may cancel.
    table.Release();
    table.Settle();
    EXPECT_EQ(table.Equation(), "x + a + -a = b + 0");

    table.Drag("a", "-a");
    EXPECT_EQ(table.Equation(), "x + 0 = b + 0");
}

TEST(LevelController, ACardThatIsDroppedOutsideTheWindowStaysInSight) {
    // The window is 1024 wide, so one card is dropped beyond its right edge and the other beyond
    // its left. Each changes its sign with the side and must come to rest within the window.
    for (const auto& [card, x] : {std::pair{"a", 1500}, {"b", -600}}) {
        MoveTable table{{"x + a = b", "ChangeSide"}};
        table.Drag(card, engine::Vector2(x, 300));
        EXPECT_EQ(table.Moves(), 1);
        const float place = table.At(fmt::format("-{}", card)).x;
        EXPECT_TRUE(place > 0 && place < 1024) << place;
    }
}

TEST(LevelController, NoGestureIsHeardWhileAMoveBlocksInput) {
    MoveTable table{{"x + 0 = 1", "Kill0"}};
    table.Actions().Add(actions::Serie({actions::Wait(1), actions::Make<ActionBlockInput>("Test")}));
    table.Level().EnterActionRunning();

    // This tap falls while the series is running and is lost rather than kept for later. Tapping
    // again after it has ended works.
    table.Tap("0");
    EXPECT_EQ(table.Equation(), "x + 0 = 1");
    table.Tap("0");
    EXPECT_EQ(table.Equation(), "x = 1");
}

TEST(LevelController, WithoutGuidanceNoLineIsStored) {
    MoveTable table{{.equation = "x + 0 = 1", .rules = "Kill0", .guidance = false}};
    table.Tap("0");
    EXPECT_EQ(table.Equation(), "x = 1");
    EXPECT_FALSE(table.Level().m_EqtLineList.CanUndo());
}

TEST(LevelController, ARestartInTheMiddleOfAMoveLeavesNothingOfIt) {
    const LevelText level{"x + a + -a = 1", "XMinusX"};
    MoveTable table{level};
    table.Press("a");
    table.MoveTo("-a");
    // From here the test leaves behind all it can: an input block, a static flag and a changed
    // rule, besides the finger that still holds a card. The restart has to clear each of them.
    ActionBlockInput::ForceBlockInput();
    equation::CardGroupMult::m_PatchAnimFactoDev = true;
    table.Rules().m_KeepPhantomCards = true;
    table.TakeSounds();

    // Twice, so that the cards of the drag are gone for good.
    for (int restart = 0; restart < 2; ++restart) {
        table.Actions().kill();
        table.Level().Start(MakeLevel(level));
    }
    EXPECT_EQ(table.Leftovers(), "");
    EXPECT_FALSE(equation::CardGroupMult::m_PatchAnimFactoDev);
    EXPECT_FALSE(table.Rules().m_KeepPhantomCards);

    // The finger was pressed before the restart, so lifting it must neither move a card of the new
    // level nor make a sound.
    table.Release();
    table.Bench().RunFor(1);
    EXPECT_EQ(table.Equation(), "x + a + -a = 1");
    EXPECT_EQ(table.TakeSounds(), Sounds{});
}

TEST(LevelController, LevelAfterLevelKeepsNoCards) {
    const LevelText level{"x + a + -a = 1", "XMinusX", "a b"};
    MoveTable table{level};
    const auto playAndCount = [&] {
        table.Start(level);
        table.Drag("a", "-a");
        // Cards may belong to the level's own arena or to the current one, so both are counted.
        // One card kept for each level would show as a growing sum.
        return table.Level().m_Arena.CardCount() + equation::CardArena::Current().CardCount();
    };
    const std::size_t cardsOfOneLevel = playAndCount();
    for (int round = 0; round < 4; ++round) EXPECT_EQ(playAndCount(), cardsOfOneLevel);
}

TEST(LevelController, TheDeckIsFilledAsTheLevelSays) {
    MoveTable table{{.equation = "x = 1", .deck = "a -3", .adjust = [](LevelPrototype& level) {
                         level.m_LDeckCardStr.emplace_back("-Bubble");
                     }}};
    // The brackets stand for the bubble, here from the card -Bubble and further down from the rule
    // DeckToBubble, which adds it to a deck that names only a.
    EXPECT_EQ(table.Deck(), "a -3 ()");

    table.Start({.equation = "x + a = 2",
                 .adjust = [](LevelPrototype& level) { level.m_DeckMode = LevelPrototype::DeckMode::Board; }});
    EXPECT_EQ(table.Deck(), "1 () 0 2 x a");

    table.Start({.equation = "x = 1",
                 .adjust = [](LevelPrototype& level) { level.m_DeckMode = LevelPrototype::DeckMode::All; }});
    EXPECT_EQ(table.Deck(), "a b c d e x ()");

    table.Start({.equation = "x = 1", .deck = "a", .adjust = [](LevelPrototype& level) {
                     level.m_LRule.push_back({"DeckToBubble", true, true});
                 }});
    EXPECT_EQ(table.Deck(), "a ()");
}

TEST(LevelController, InAGameTheDeckFliesInAndThenTheTutorialMayBegin) {
    struct TutoredTable : MoveTable {
        using MoveTable::MoveTable;
        actions::ActionPtr StartTutorial(const std::string& name) override {
            // The card is looked up when the action runs, not when it is asked for, so begun tells
            // what lay at that place as the tutorial began.
            return actions::Call(
                [this, name] { begun = name + " with " + Write(Level().FindNearestCardAtPos(home, 1)); });
        }
        // Initialised after the base class has laid out its first level, so this is where a rests.
        // In the game that is started below, a must have flown back there before the tutorial.
        Vector2 home = At("deck:a");
        std::string begun;
    };
    const LevelText level{.equation = "x = 1", .deck = "a b", .adjust = [](auto& made) { made.m_IntroTuto = "Hello"; }};
    TutoredTable table{level};

    table.mode = MoveTable::Mode::Game;
    table.Start(level);
    EXPECT_EQ(table.begun, "Hello with a");
}

TEST(LevelController, ALoneZeroWearsALockAndTheBoardIsStillTidied) {
    MoveTable table{{"x + a + -a = 0", "XMinusX"}};
    EXPECT_TRUE(equation::Cast<equation::CardElementString>(table.CardAt("0"))->m_Locked);

    // A stray copy that belongs to no line. The move after it must clear it away although the
    // level also has a locked card.
    table.Level().m_LCardInde.push_back(table.CardAt("x")->Clone());
    table.Drag("a", "-a");
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(LevelController, TheMoveCounterTurnsRedBeyondTheBestCount) {
    // With a best count of 1 the first move is still green, and the second turns the counter red
    // at 2/1.
    MoveTable table{{.equation = "x + 0 + 0 = 1", .rules = "Kill0", .bestCount = 1}};
    table.Tap("0");
    EXPECT_TRUE(table.Shows("CoupVert"));
    table.Tap("0");
    EXPECT_TRUE(table.Shows("CoupRouge"));
    EXPECT_TRUE(table.Bench().Drawn().HasText("2/1"));
}

}  // namespace
}  // namespace test
