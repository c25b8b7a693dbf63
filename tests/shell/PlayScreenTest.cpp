/*
 * Plays levels on the play screen by taps, drags and buttons, then compares the equation, the
 * screen's state, the active rules, the saved progression and whatever is left lying on the table.
 * A win passes through `WinDetected`, `AnimWin` and `MenuScore`, and many tests step in at one of
 * these. Tests on the `PlayScreen` fixture share its app and table and add a chapter of configs
 * before opening a level, so their wins are recorded. Most others type a single level into a
 * `PlayTable` of their own and reach its app through `Bench`.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <set>

#include "board/CardGroupDeck.h"
#include "board/animations/ActionBlockInput.h"
#include "board/history/CardLineHistory.h"
#include "board/scenery/MthDecor.h"
#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/files/Files.h"
#include "engine/graphics/Screen.h"
#include "framework/persistence/DataStorageManager.h"
#include "gui/app/PrefMgr.h"
#include "gui/app/ProfileContext.h"
#include "gui/screen/GUIUtility.h"
#include "gui/text/TextManager.h"
#include "levels/ChapterManager.h"
#include "levels/LevelTypeUtility.h"
#include "levels/ProgressionManager.h"
#include "play/screen/TutorialRunner.h"
#include "shell/root/StartGame.h"
#include "shell/support/PlayTable.h"
#include "shell/support/TestChapter.h"

namespace test {
namespace {

using namespace engine;
using levels::LevelPrototype;
using levels::LevelTypeUtility;
using levels::LockState;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using State = PlayTable::State;

constexpr const char* kLevelMenu = "ScMenuLevel";

// A chapter of levels that two taps win with three stars: one on the box's 0, and one on the other side's.
class PlayScreen : public testing::Test {
protected:
    // The chapter has to be added before the table opens, since `level` is an index into it,
    // counted from 0.
    void Open(const std::vector<Json>& configs, int level = 0) {
        AddChapter(app, configs);
        table.Open({.levelIndex = level});
    }

    // The right side goes first, because removing the left 0 leaves the box alone and ends the
    // level. Any number other than 3 plays the single tap, which earns one star.
    void WinWithStars(int stars) {
        if (stars == 3) table.Tap("right:0");
        table.Tap("left:0");
        table.AwaitPopup();
    }

    // Resolved anew at each call, so it also reads the right progression after a restart. Asking
    // for a chapter creates it when it is missing.
    levels::Progression::Chapter& Chapter(int index = 0) {
        return app.Resolve<levels::ProgressionManager>().Progression().GetOrCreateBundle().GetOrCreateChapter(index);
    }

    // Such as "won 3, open, locked".
    std::string Records() {
        // Lists only levels that have a record. In a chapter of three, a win in the first gives
        // "won 3, open", and the third does not appear.
        std::vector<std::string> words;
        for (const auto& level : Chapter().levels) {
            const char* unwon = level.lockState == LockState::Opened ? "open" : "locked";
            words.push_back(level.lockState == LockState::Won ? fmt::format("won {}", level.stars) : unwon);
        }
        return fmt::format("{}", fmt::join(words, ", "));
    }

    // Only what is on the disk at this moment survives.
    void KillAndStartAgain() {
        // Read before the restart and written back after it, so that nothing the app saves while
        // closing can help the test.
        const std::string saved = Files::Read(app.ProfileFile());
        app.Restart();
        Files::WriteSafely(app.ProfileFile(), saved);
        app.Start("ProfileContext");
    }

    // Declared before `table`, which is built on it and must be destroyed first.
    TestApp app;
    PlayTable table{app};
};

// --- The win

TEST_F(PlayScreen, AWinIsOnTheDiskWhenItsPopupShows) {
    Open({TwoZeros(), TwoZeros(), TwoZeros()});
    table.Tap("right:0");
    table.Tap("left:0");
    ASSERT_TRUE(app.RunUntil([&] { return table.Screen().CurrentState() == State::MenuScore; }));

    KillAndStartAgain();
    EXPECT_EQ(Records(), "won 3, open");
    // Three levels were added and only the first is won, so the chapter is not finished.
    EXPECT_FALSE(Chapter().lastLevelWon);
}

TEST_F(PlayScreen, AWinIsKeptThoughThePlayerDoesNotWaitForThePopup) {
    Open({TwoZeros(), TwoZeros()});
    // Or the new profile's first write would take the win along.
    app.Resolve<framework::DataStorageManager>().PersistChanges();
    table.Tap("left:0");
    // Escape comes during the animation, before `MenuScore`, so the record must not depend on the
    // popup being reached.
    ASSERT_TRUE(app.RunUntil([&] { return table.Screen().CurrentState() == State::AnimWin; }));
    app.PressKey(Key::Escape);
    ASSERT_TRUE(app.RunUntilScene(kLevelMenu));
    ASSERT_EQ(Records(), "won 1, open");

    KillAndStartAgain();
    EXPECT_EQ(Records(), "won 1, open");
}

TEST_F(PlayScreen, TheSecondEditionGoesFromWinToWinWithItsOwnPopup) {
    AddChapter(app, {TwoZeros({{"newpower", "Solution.Show"}}), TwoZeros(), TwoZeros()});
    app.Start(kLevelMenu);
    gui::PrefMgr::SetGame(gui::PrefMgr::Game::Orvel);
    table.Enter({});
    table.AwaitStart();
    // Two wins in a chapter of three, so the last level is opened and not played.
    for (int level = 0; level < 2; ++level) {
        WinWithStars(3);
        EXPECT_FALSE(app.Drawn().HasPicture("Medal3"));
        table.PressPlayButton();
        table.AwaitStart();
        EXPECT_EQ(table.Leftovers(), "");
    }
    EXPECT_EQ(Records(), "won 3, won 3, open");
}

TEST_F(PlayScreen, OnlyThePlayButtonLeadsToTheNextLevel) {
    Open({TwoZeros(), TwoZeros({{"expressionRight", {{{"elt", "C2"}, {"position", {700, 200}}}}}})});
    WinWithStars(3);
    // A tap beside the button, which must leave the popup standing.
    app.Tap({100, 400});
    EXPECT_EQ(table.Screen().CurrentState(), State::MenuScore);

    table.PressPlayButton();
    table.AwaitStart();
    // The second level has b on its right side, so this equation shows that the new config was
    // really loaded.
    EXPECT_EQ(table.Equation(), "x + 0 = b");
    EXPECT_EQ(table.Leftovers(), "");
    EXPECT_TRUE(app.Drawn().HasText("1-2"));
}

TEST_F(PlayScreen, StarsAreNeverLostAndAWonNextLevelStaysWon) {
    Open({TwoZeros(), TwoZeros(), TwoZeros()}, 1);
    WinWithStars(3);
    EXPECT_EQ(Records(), "open, won 3, open");

    // Each round replays the first level. One star is recorded, three replace it, and one more
    // star afterwards changes nothing. The second level must also stay won, though a win before it
    // would normally open it.
    for (const auto& [stars, records] : {std::pair{1, "won 1"}, {3, "won 3"}, {1, "won 3"}}) {
        table.Screen().StartNextLevel(0);
        table.AwaitStart();
        WinWithStars(stars);
        EXPECT_EQ(Records(), std::string(records) + ", won 3, open");
    }
}

TEST_F(PlayScreen, AGatedLevelFollowsOnlyWhenItIsWonAndThereAreMoreStarsThanItAsksFor) {
    struct Case {
        int required;
        bool isWon;
        bool follows;
    };
    // The win in the first level brings 3 stars, and a second level already won adds 1. With 4
    // stars in all, a demand for 3 is passed and one for 4 is not. In the first case 3 stars
    // exceed the 1 asked for, but the level is not won.
    for (const auto& [required, isWon, follows] : {Case{1, false, false}, {3, true, true}, {4, true, false}}) {
        SCOPED_TRACE(required);
        app.Restart();
        Open({TwoZeros(), TwoZeros({{"NbrStarsRequired", required}})});
        Chapter().GetOrCreateLevel("00");
        // `isWon` also serves as the number of stars, 1 or 0.
        Chapter().GetOrCreateLevel("10") = {"10", isWon, isWon ? LockState::Won : LockState::Locked};
        WinWithStars(3);
        table.PressPlayButton();
        EXPECT_EQ(table.Screen().m_CurrentLevelIntIdx, follows ? 1 : 0);
        // When the gated level does not follow, the same button leads to the level menu.
        EXPECT_EQ(app.RunUntilScene(kLevelMenu, 3), !follows);
    }
}

TEST_F(PlayScreen, TheLastWinOfAChapterOpensTheNextInTheSameSave) {
    // Opened straight at the second level. The first is never won, so the win in the last level
    // alone is what opens the next chapter.
    Open({TwoZeros(), TwoZeros()}, 1);
    WinWithStars(3);
    // Killed as soon as the popup shows, so both changes must already be on the disk.
    KillAndStartAgain();
    EXPECT_TRUE(Chapter(0).lastLevelWon);
    EXPECT_EQ(Chapter(1).lockState, LockState::Opened);
}

TEST_F(PlayScreen, TheEndOfAChapterLeadsOnToTheNextIsland) {
    Open({TwoZeros()});
    WinWithStars(3);
    table.PressPlayButton();
    EXPECT_TRUE(app.RunUntilScene("ScVictory"));
    // Islands count from 0, so 1 is the second.
    EXPECT_EQ(app.Resolve<levels::ChapterManager>().GetCurrentIsland("AppCV2"), 1);
}

TEST(PlayScreenWin, ATapOnTheBoxCutsItsHoppingShortAndOneElsewhereDoesNot) {
    PlayTable table{LevelText{"x + 0 = a", "Kill0", "", "a"}};
    table.Tap("0");
    ASSERT_EQ(table.Screen().CurrentState(), State::WinDetected);
    // The tap on another card must not shorten the wait; only the one on the box moves the state
    // on.
    table.Bench().Tap(table.At("a"));
    EXPECT_EQ(table.Screen().CurrentState(), State::WinDetected);
    table.Bench().Tap(table.At("x"));
    EXPECT_EQ(table.Screen().CurrentState(), State::AnimWin);
    EXPECT_FALSE(table.IsButtonActive("UndoMove"));
}

TEST(PlayScreenWin, NoHeldCardHangsOverTheEndAnimation) {
    PlayTable table{LevelText{"x + 0 = a + b", "Kill0 MoveInBoard", "", "a + b"}};
    table.Tap("0");
    table.Press("a");
    // The card is still held when the win goes on, and its copy, counted in the next line, has to
    // be gone by the end animation.
    table.MoveTo(table.Under("b", 100));
    ASSERT_EQ(table.Level().m_LCardInde.size(), 1);
    ASSERT_TRUE(table.Bench().RunUntil([&] { return table.Screen().CurrentState() == State::AnimWin; }));
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(PlayScreenWin, AnUndoTakesTheWinBackWithTheMovesThatItSwitchedOff) {
    PlayTable table{LevelText{"x + 0 = a", "Kill0 DeckToAdd", "b", "a"}};
    table.Tap("0");
    ASSERT_EQ(table.Screen().CurrentState(), State::WinDetected);
    EXPECT_FALSE(table.Rules().IsRuleActive("DeckToAdd"));

    table.Undo();
    // Time enough for a win that was not really called off to show itself.
    table.Bench().RunFor(3);
    EXPECT_EQ(table.Screen().CurrentState(), State::Play);
    EXPECT_EQ(table.Equation(), "x + 0 = a");
    EXPECT_TRUE(table.Rules().IsRuleActive("DeckToAdd"));
    // This rule was never part of the level. Taking the win back must restore the rules that were
    // on, and not switch on others.
    EXPECT_FALSE(table.Rules().IsRuleActive("DeckToDiv"));

    table.Tap("0");
    table.AwaitPopup();
}

TEST(PlayScreenWin, CreatedCardsAreOpenedBeforeTheAnswerIsScored) {
    PlayTable table{LevelText{"x + 0 = [a*b]", "Kill0", "", "a*b", 1}};
    table.Tap("0");
    ASSERT_EQ(table.Screen().CurrentState(), State::WinDetected);
    // The created card stood in brackets; here its content is already in the line, before any
    // scoring.
    EXPECT_EQ(table.Equation(), "x = a*b");
}

// Also where the designer has left the guidance on.
TEST(PlayScreenWin, WithoutHelpOnlyTheFinishButtonEndsTheLevel) {
    for (const bool guidance : {false, true}) {
        SCOPED_TRACE(guidance);
        PlayTable table{
            LevelText{.equation = "x = a",
                      .rules = "*",
                      .bestSolution = "a",
                      .inLine = true,
                      .guidance = guidance,
                      .adjust = [](auto& level) { level.m_HistoryMode = LevelPrototype::HistoryMode::NoHelp; }}};
        // The line is solved from the start, so three quiet seconds show that nothing ends the
        // level by itself.
        table.Bench().RunFor(3);
        EXPECT_EQ(table.Screen().CurrentState(), State::Play);
        EXPECT_TRUE(table.Rules().IsRuleActive("CardDestruction"));
        EXPECT_FALSE(table.Rules().IsRuleActive("XMinusX"));

        table.PressButton("BtFinishLvl");
        table.AwaitPopup();
        table.PressButton("Back");
        ASSERT_TRUE(table.Bench().RunUntilScene(kLevelMenu));
        EXPECT_EQ(LevelTypeUtility::levelType, LevelTypeUtility::LevelType::Game);
        EXPECT_EQ(table.Bench().Resolve<levels::ProgressionManager>().Progression().GetCompleteLevelCount(), 0)
            << "a typed level counts for nothing";
    }
}

// --- The start

TEST_F(PlayScreen, TheBoxStandsAloneAndThenTheOtherCardsGrowInTheirPlaces) {
    Open({TwoZeros()});
    // Reads the widths of the copies that stand in for the cards during the entry, the box first
    // and then 0, a and 0.
    const auto shownWidths = [&] {
        std::vector<float> zooms;
        for (const equation::Card* copy : table.Level().m_LCardInde) zooms.push_back(copy->m_ZG2.x);
        return zooms;
    };
    const auto growing = AllOf(testing::Gt(0.2f), testing::Lt(0.8f));

    table.Screen().ScRestartLevel();
    app.RunFor(0.3f);
    EXPECT_THAT(shownWidths(), ElementsAre(1, 0, 0, 0));
    app.RunFor(0.35f);
    EXPECT_THAT(shownWidths(), ElementsAre(1, growing, growing, growing));
    // While its copy is growing, the real card stays hidden, or it would be drawn twice.
    EXPECT_FALSE(table.CardAt("a")->m_ShowCard);
    app.RunFor(0.35f);
    EXPECT_EQ(table.Leftovers(), "");
}

TEST_F(PlayScreen, ANewMoveIsAnnouncedOverTheRealLineForAsLongAsTheLevelSaysOrAYoungReaderNeeds) {
    // Without a delay in the level the words stay for 8 seconds; otherwise the milliseconds count.
    for (const auto& [milliseconds, seconds] : {std::pair<Json, float>{nullptr, 8}, {3000, 3}, {12000, 12}}) {
        SCOPED_TRACE(seconds);
        app.Restart();
        AddChapter(app, {TwoZeros({{"newpower", "Solution.Show"}, {"DelayBeforeCardApparition", milliseconds}})});
        shell::LevelShortcut{}.Start();
        const std::string words = gui::TextManager::Instance().Get("Solution.Show");
        app.RunFor(1.1f);
        EXPECT_EQ(table.Leftovers(), "");
        // For 3000 milliseconds the words are looked for 3.1 seconds after the start, when they
        // must still be there, and again at 4.1, when they must be gone. The extra second is the
        // entry of the cards.
        app.RunFor(seconds - 1);
        EXPECT_TRUE(app.Drawn().HasText(words));
        app.RunFor(1);
        EXPECT_FALSE(app.Drawn().HasText(words));
    }
}

TEST_F(PlayScreen, ALevelThatCannotStartIsNamedAndLeadsBackToTheMenu) {
    const std::pair<Json, const char*> cases[] = {
        {{{"bestSolution", Json::array()}}, "Missing Best Solution"},
        {{{"deck", {"Zebra"}}}, "Zebra"},
        {{{"expressionLeft", 7}}, "expressionLeft"},
        {{{"deck", nullptr}}, "Missing deck"},
    };
    for (const auto& [fault, reason] : cases) {
        // The broken level is the second one. It is either opened directly or reached by winning
        // the sound level before it, and both ways must end in the menu.
        for (const bool isReachedByAWin : {false, true}) {
            SCOPED_TRACE(fault.dump());
            app.Restart();
            AddChapter(app, {TwoZeros(), TwoZeros(fault)});
            shell::LevelShortcut{.levelIndex = isReachedByAWin ? 0 : 1}.Start();
            if (isReachedByAWin) {
                table.AwaitStart();
                WinWithStars(3);
                table.PressPlayButton();
            }
            app.RunFrames(2);
            // Exactly one error is allowed, and it has to name both the level and the reason.
            EXPECT_THAT(app.TakeErrors(), ElementsAre(AllOf(HasSubstr("Chapter01/10"), HasSubstr(reason))));
            EXPECT_TRUE(app.RunUntilScene(kLevelMenu));
            app.TakeErrors();  // the menu reads the level too
        }
    }
}

TEST_F(PlayScreen, AnUnknownRuleIsNamedWithItsLevelWhichGoesOnWithoutIt) {
    Json config = TwoZeros();
    config["rules"].push_back({{"name", "Juggle"}, {"config", "auto"}});
    Open({config});
    EXPECT_THAT(app.TakeErrors(), ElementsAre(AllOf(HasSubstr("Chapter01/00"), HasSubstr("Rule name: Juggle"))));
    // The known rules of the level still work, up to three stars.
    WinWithStars(3);
}

TEST_F(PlayScreen, OpenedWithoutALevelItSaysSoAndLeaves) {
    app.Start("MathPlay");
    // The scene is started with no level bound to it, and must report that once and not stay open.
    EXPECT_THAT(app.TakeErrors(), ElementsAre(HasSubstr("no level has been chosen")));
    EXPECT_TRUE(app.RunUntil([&] { return app.SceneName() != "MathPlay"; }));
}

TEST(LevelShortcut, ReadsAPlaceAsTheLabelWritesIt) {
    const auto shortcut = shell::LevelShortcut::Parse("Practice/2-13");
    // A place counts from 1 and the indices from 0, so 2-13 becomes 1 and 12.
    EXPECT_EQ(std::tuple(shortcut.bundleKey, shortcut.chapterIndex, shortcut.levelIndex),
              std::tuple("Practice", 1, 12));
    // In turn: nothing, no dash, a chapter 0, a level that is no number, a third number, and a
    // second slash.
    for (const char* place : {"", "3", "0-1", "1-x", "1-2-3", "a/b/1-1"}) {
        EXPECT_THROW(shell::LevelShortcut::Parse(place), ArgumentError) << place;
    }
    // These are well formed but lead nowhere, so they fail only when a table is opened for them.
    for (const char* place : {"99-1", "1-99", "Nowhere/1-1"}) EXPECT_THROW(PlayTable{place}, Error) << place;
}

TEST_F(PlayScreen, AShortcutFilesItsStarsUnderItsOwnBundleWhicheverWasPlayedLast) {
    table.Open(shell::LevelShortcut::Parse("Practice/1-1"));
    EXPECT_EQ(app.Resolve<levels::ProgressionManager>().Progression().currentBundle, "Practice");
    app.Restart();
    // A place without a bundle goes to `AppCV2`.
    table.Open(shell::LevelShortcut::Parse("1-1"));
    EXPECT_EQ(app.Resolve<levels::ProgressionManager>().Progression().currentBundle, "AppCV2");
}

// --- Buttons

TEST(PlayScreenButtons, AnUndoInTheMiddleOfAMoveTakesBackThatMoveAlone) {
    PlayTable table{LevelText{"x + a + -a + b + -b = c", "XMinusX"}};
    EXPECT_FALSE(table.IsButtonActive("UndoMove"));
    table.Drag("a", "-a");
    // Done in single steps, so that the undo can come while the second cancellation is still
    // running. The first has already turned a and -a into 0, and that must stay.
    table.Press("b");
    table.MoveTo("-b");
    table.Release();
    table.Undo();
    EXPECT_EQ(table.Equation(), "x + 0 + b + -b = c");
    EXPECT_EQ(table.Leftovers(), "");
}

TEST(PlayScreenButtons, ACardThatIsHeldThroughARestartPlaysNothingInTheNewAttempt) {
    const LevelText level{.equation = "x + a = b + c", .rules = "ChangeSide", .inLine = true};
    // Touch, because a second finger has to press the button while the first holds the card.
    PlayTable table{level, {.pointer = PointerKind::Touch}};
    table.Press("b");
    table.MoveTo(table.EmptySpot(Table::Side::Left));
    table.PressButtonWithOtherHand("ReplayLevel");
    table.AwaitStart();
    table.Release();
    table.Settle();
    EXPECT_EQ(table.Equation(), level.equation);
    // The same drag, begun in the new attempt, does play. So the release above was ignored because
    // of the restart and not because the move is forbidden.
    table.Drag("b", table.EmptySpot(Table::Side::Left));
    EXPECT_EQ(table.Equation(), "x + a + -b = c");
}

// One under the way back and one under undo, as a child may have dragged them there.
const LevelText kZerosInTheCorners{
    .equation = "x + b + 0 = a + 0", .rules = "Kill0", .adjust = [](LevelPrototype& level) {
        // Counted from 0 on each side, these are the two zeros: the third term on the left and the
        // second on the right.
        level.m_EqtLine->LeftSideGroupAdd()->Get(2)->m_WL2.SetPosition({39, 40});
        level.m_EqtLine->RightSideGroupAdd()->Get(1)->m_WL2.SetPosition({880, 40});
    }};

TEST(PlayScreenButtons, ACardInATopCornerCanBePlayedThere) {
    PlayTable table{kZerosInTheCorners};
    table.Tap("left:0");
    EXPECT_EQ(table.Equation(), "x + b = a + 0");
    table.Tap("right:0");
    EXPECT_EQ(table.Equation(), "x + b = a");
}

TEST(PlayScreenButtons, APressOnAButtonPlaysNoCardNearIt) {
    for (const PointerKind pointer : {PointerKind::Mouse, PointerKind::Touch}) {
        PlayTable table{kZerosInTheCorners, {.pointer = pointer}};
        table.Tap("left:0");
        // The right 0 lies under the undo button. If the press also reached the card, the right
        // side would read a and not a + 0.
        table.Undo();
        EXPECT_EQ(table.Equation(), "x + b + 0 = a + 0");
        table.Tap("right:0");
        EXPECT_EQ(table.Equation(), "x + b + 0 = a");
    }
}

TEST(PlayScreenButtons, TheButtonThatFlipsAFullDeckCoversNoCard) {
    const auto offerAll = [](LevelPrototype& level) { level.m_DeckMode = LevelPrototype::DeckMode::All; };
    // The check is repeated in a lower window, where the deck has less room.
    for (const int height : {768, 576}) {
        PlayTable table{LevelText{.equation = "x + a = b", .rules = "DeckToAdd", .adjust = offerAll},
                        {.height = height}};
        table.PressButton("BtDeckNext");
        table.Settle();
        // The button has to begin to the right of the last card's right edge.
        EXPECT_GT(table.ButtonRect("BtDeckNext").x, table.CardAt("deck:9")->m_WG2.XMax());
        table.Drag("deck:9", table.EmptySpot(Table::Side::Left));
        // One drop adds the card on both sides.
        EXPECT_EQ(table.Equation(), "x + a + 9 = b + 9");
    }
}

TEST(PlayScreenButtons, TheButtonThatFlipsAFullDeckIsGoneWhenTheWinShows) {
    PlayTable table{LevelText{.equation = "x + 0 = a", .rules = "Kill0", .adjust = [](LevelPrototype& level) {
                                  level.m_DeckMode = LevelPrototype::DeckMode::All;
                              }}};
    table.Tap("0");
    table.AwaitPopup();
    EXPECT_FALSE(table.IsButtonActive("BtDeckNext"));
    table.PressPlayButton();
    // The button returns with the next start, so hiding it must not outlast the win.
    table.AwaitStart();
    EXPECT_TRUE(table.IsButtonActive("BtDeckNext"));
}

TEST(PlayScreenButtons, UndoInTheCreationToolOnlyLeavesTheTool) {
    PlayTable table{LevelText{"x + 0 + a*b = c", "Kill0 CreateCard"}};
    table.Tap("0");
    table.Tap(table.Rules().m_ToolMgr.m_ToolCreateCard.m_Where.Center());
    ASSERT_FALSE(table.Rules().m_ToolMgr.IsNormalToolCurrent());
    table.Undo();
    EXPECT_TRUE(table.Rules().m_ToolMgr.IsNormalToolCurrent());
    // The 0 removed before the tool was opened stays removed, so this undo took back no move.
    EXPECT_EQ(table.Equation(), "x + a*b = c");
}

TEST(PlayScreenWindow, TheTableFollowsAChangeOfShapeAndGivesUpAHalfDoneMove) {
    PlayTable table{LevelText{"x + a + b + c + 0 + d = e", "Kill0 DeckToAdd:manual CreateCard", "f"}};
    // Measures against the screen as it is at the moment of the call, so it can be used again
    // after each change. The cards must end above the deck, the deck card must lie about 60 above
    // the lower edge, and the middle of the toolbar must be on the screen.
    const auto expectAllInSight = [&] {
        const Rect screen = Rect::At({}, gui::GUIUtility::IpadScreen());
        for (const equation::Card* card : table.Level().GetEqtLine()->GetEqCard()) {
            EXPECT_LT(card->m_WG2.YMax(), table.At("deck:f").y - 36) << Write(card);
        }
        EXPECT_NEAR(table.At("deck:f").y, screen.YMax() - 60, 10);
        EXPECT_TRUE(screen.Contains(table.Level().ToolBarRect().Center()));
    };
    table.Tap("0");
    // With the manual rule the card lies on one side only after this drop, and the move waits for
    // the other side.
    table.Drag("deck:f", table.EmptySpot(Table::Side::Right));
    table.Bench().Resize(2400, 1080);
    table.Bench().RunFor(2);
    expectAllInSight();
    // Only the half-done move is gone; the 0 removed before it stays away.
    EXPECT_EQ(table.Equation(), "x + a + b + c + d = e");

    // This undo brings back the 0, which shows that the abandoned move left no step of its own
    // behind.
    table.Undo();
    EXPECT_EQ(table.Equation(), "x + a + b + c + 0 + d = e");
    expectAllInSight();
}

TEST(PlayScreenWindow, TheTableAndTheWordsForANewMoveFollowAChangeOfShape) {
    TestApp app;
    PlayTable table{app};
    shell::LevelShortcut::Parse("4-6").Start();
    // The shape has to change while the words are showing, or the test would see only a fresh
    // layout.
    ASSERT_TRUE(table.Bench().RunUntil([&] { return table.Shows("Images/Tutorial/tuto1"); }));
    table.Bench().Resize(1366, 768);
    table.Bench().RunFor(3);
    const Rect words = table.Bench().Drawn().Pictures("tuto1").at(0).Bounds();
    const Rect screen = Rect::At({}, Screen::Size());
    // With two opposite corners inside, the whole picture is inside.
    EXPECT_TRUE(screen.Contains(words.Position()) && screen.Contains(words.Position() + words.Size()));
    EXPECT_LT(table.Level().m_CardGroupDeck->GetLCardInGroup().at(0)->m_WG2.YMax(), gui::GUIUtility::IpadScreen().y);
}

TEST(PlayScreenWindow, AHalfDoneMoveIsGivenUpAlsoWhereLinesAreNotStoredByThemselves) {
    // With the guidance off no line is stored by itself, so the way back cannot rely on one.
    PlayTable table{LevelText{.equation = "x + 1 + 0 = a", .rules = "CreateAOnA Kill0", .guidance = false}};
    table.Tap("0");
    table.Flick("1", {0, 80});
    // The flick leaves a fraction with unknown parts, which is the unfinished state that the
    // resize has to undo. The 0 removed earlier must not come back with it.
    ASSERT_EQ(table.Equation(), "x + ?/? = a");
    table.Bench().Resize(2400, 1080);
    table.Bench().RunFor(2);
    EXPECT_EQ(table.Equation(), "x + 1 = a");
}

// --- Tutorials

class DiaryTutorials : public play::ITutorialRunnerFactory {
public:
    // Every runner refers back to this factory and writes into its one diary, so the factory has
    // to outlive them. The test holds it in a shared pointer.
    std::unique_ptr<play::TutorialRunner> Create() override { return std::make_unique<Runner>(*this); }

    std::vector<std::string> diary;
    // Runners ask for this on each call, so a test can freeze and free a level that is already
    // running.
    bool blocks = false;

private:
    struct Runner : play::TutorialRunner {
        explicit Runner(DiaryTutorials& owner) : owner(owner) {}
        bool IsBlocking() const override { return owner.blocks; }
        bool HasHintTuto() const override { return true; }
        void StartTuto(const std::string& name) override { owner.diary.push_back("start " + name); }
        void SetStepEnabled(bool enabled) override { owner.diary.emplace_back(enabled ? "go" : "wait"); }
        void RestartTuto() override { owner.diary.emplace_back("restart"); }
        void DoUndoTuto() override { owner.diary.emplace_back("undo"); }
        void DoHintTuto() override { owner.diary.emplace_back("hint"); }
        void EndTuto() override { owner.diary.emplace_back("end"); }

        DiaryTutorials& owner;
    };
};

TEST_F(PlayScreen, ATutorialHearsOfUndoHintAndWinAndCanFreezeTheLevel) {
    AddChapter(app, {TwoZeros({{"introTuto", "Zeros"}})});
    const auto tutorials = std::make_shared<DiaryTutorials>();
    // Started with its own bindings, so that the screen gets the diary's factory when it asks for
    // a tutorial runner.
    shell::StartGame("MathPlay", [&](Container& container) {
        shell::LevelShortcut{}.InstallBindings(container);
        container.BindInstance(tutorials).As<play::ITutorialRunnerFactory>();
    });
    table.AwaitStart();

    tutorials->blocks = true;
    // While the tutorial blocks, the tap changes nothing and the restart button is off.
    table.Tap("right:0");
    EXPECT_EQ(table.Equation(), "x + 0 = a + 0");
    EXPECT_FALSE(table.IsButtonActive("ReplayLevel"));
    tutorials->blocks = false;

    table.Tap("right:0");
    table.Tap("left:0");
    table.Undo();
    table.Undo();
    app.Tap(app.Drawn().Pictures("Images/Fx/BTN05").at(0).Center());
    // Compared as a whole, so an extra call or another order fails too. The entry gives "end",
    // "start Zeros", "wait" and "go", the win gives "end" again, the two undos give "undo" and
    // "restart", and the last tap gives "hint".
    EXPECT_THAT(tutorials->diary, ElementsAre("end", "start Zeros", "wait", "go", "end", "undo", "restart", "hint"));
}

// --- Restarting and leaving at any moment

// A whole game as the finger's plan, so that it can be cut off anywhere: a cancellation, a deck card, the win.
void PlanGame(PlayTable& table) {
    // All places are read now, while planning, so the plan fits only a line in its opening state.
    // The last tap goes to where -a stood, because the cancellation leaves a 0 there that must go
    // too before the box is alone.
    const Vector2 a = table.At("a");
    table.Bench().Finger().Drag(a, table.At("-a"), 0.5f).Wait(1.5f).Tap(table.At("0")).Wait(1).Tap(table.At("-a"));
}

const LevelText kBusyLevel{.equation = "x + a + -a + 0 = b",
                           .rules = "XMinusX Kill0 DeckToAdd:manual",
                           .deck = "c",
                           .bestSolution = "b",
                           .adjust = [](LevelPrototype& level) {
                               level.m_HistoryMode = LevelPrototype::HistoryMode::NextLineAutomatic;
                               // All these effects are switched on so that each has the chance to
                               // leave something behind.
                               level.m_FxRadar = level.m_FxDrawBox = level.m_FxDrawXParticles = true;
                               level.m_FxShowChains = level.m_FxCrack = true;
                           }};

// Calls `interrupt` at moments all through the entry, the game and the win sequence. It must start the level anew.
void InterruptEverywhere(PlayTable& table, const std::function<void()>& interrupt) {
    TestApp& app = table.Bench();
    std::set<State> interrupted;
    // From 0.1 in steps of 0.45 this gives 29 moments, the last at 12.7 seconds.
    for (float moment = 0.1f; moment < 13; moment += 0.45f) {
        SCOPED_TRACE(moment);
        PlanGame(table);
        // Of the early moments 0.1, 0.55, 1.0 and 1.45, the second and fourth give the odd numbers
        // 11 and 29. Those replay the entry first, so the interruption also falls into the growing
        // of the cards.
        if (moment < 1.5f && std::lround(moment * 20) % 2) table.Screen().ScRestartLevel();
        app.RunFor(moment);
        // Drops the rest of the plan and lifts the finger, or the old game would go on in the new
        // attempt.
        app.Finger() = ScriptedFinger{};
        app.Release();
        interrupted.insert(table.Screen().CurrentState());

        interrupt();
        table.AwaitStart();
        ASSERT_EQ(table.Screen().CurrentState(), State::Play);
        ASSERT_EQ(table.Equation(), "x + a + -a + 0 = b");
        ASSERT_EQ(table.Leftovers(), "");
        ASSERT_TRUE(table.Rules().IsRuleActive("DeckToAdd"));
        ASSERT_TRUE(table.Level().m_DeckIsVisible);
        ASSERT_FALSE(app.Drawn().HasPicture("Medal3"));
    }
    // Four different states have to be met, or the moments no longer cover the way to the win.
    EXPECT_EQ(interrupted.size(), 4U);
}

TEST(PlayScreenInterrupted, ARestartAtAnyMomentGivesACleanLevel) {
    PlayTable table{kBusyLevel};
    InterruptEverywhere(table, [&] { table.PressButton("ReplayLevel"); });
}

TEST(PlayScreenInterrupted, EscapeAtAnyMomentLeavesNothingBehind) {
    PlayTable table{kBusyLevel};
    InterruptEverywhere(table, [&] {
        table.Screen().decor->InitCine(true);
        table.Bench().PressKey(Key::Escape);
        // A failed assertion leaves only this lambda, not the test.
        ASSERT_TRUE(table.Bench().RunUntilScene(kLevelMenu));
        // Both are global and outlive the scene, so leaving has to clear them.
        EXPECT_EQ(board::RunningLevel::instance, nullptr);
        EXPECT_FALSE(board::ActionBlockInput::IsBlockedInput());
        // Enters the same level again, because the caller waits for a fresh start after each
        // interruption.
        table.Enter({.typed = kBusyLevel});
    });
}

}  // namespace
}  // namespace test
