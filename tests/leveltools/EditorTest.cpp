// The level editor, as a designer uses it.

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <functional>

#include "engine/core/Json.h"
#include "engine/core/Resources.h"
#include "engine/files/Files.h"
#include "engine/graphics/Screen.h"
#include "leveltools/panels/BtPresetValue.h"
#include "leveltools/support/EditorTable.h"
#include "play/replay/LevelRecorder.h"

namespace test {
namespace {

using namespace engine;
using levels::LevelPrototype;
using testing::ElementsAre;
using testing::IsEmpty;

using DeckMode = LevelPrototype::DeckMode;

std::string EquationOf(const LevelPrototype& level) {
    return Write(level.m_EqtLine);
}

// Goes through a designer's usual round once: new level, cards, rules, deck, test, save. What the
// test run finds out is stored with the level.
TEST(LevelEditor, ADesignerBuildsTestsAndSavesALevel) {
    EditorTable editor;
    editor.Push("Nouveau");
    editor.PushPanel("BtFinder");
    EXPECT_EQ(editor.Equation(), "x = ");

    // Cards are dropped where there is room, on either side.
    editor.PushPanel("BtDeck");
    editor.Push("Toute");
    editor.PushPanel("BtDeck");
    // Left or right of the equal sign decides the side: 250 lands beside x, and 700 on the empty
    // right.
    editor.Drag("deck:b", Vector2{250, 480});
    editor.Drag("deck:c", Vector2{700, 250});
    EXPECT_EQ(editor.Equation(), "x + b = c");

    editor.PushPanel("BtRules");
    editor.Flip("AllRules");
    // The same button opens and closes a panel. It has to be closed before going on, because an
    // open panel catches taps meant for the board.
    editor.PushPanel("BtRules");
    editor.PushPanel("BtDeck");
    editor.Push("Board");
    editor.PushPanel("BtDeck");

    editor.Push("Tester");
    editor.Drag("left:b", Vector2{700, 480});
    EXPECT_EQ(editor.Equation(), "x = c + -b");
    editor.Push("Retour Editor");
    // The test is played on the level without spoiling it: coming back brings up the equation as
    // it was designed. Nothing is on disk until it is saved.
    EXPECT_EQ(editor.Equation(), "x + b = c");
    EXPECT_THAT(editor.Saved(), IsEmpty());

    editor.Push("Sauvegarder");
    const leveltools::LevelList saved = editor.Saved();
    ASSERT_EQ(saved.size(), 1U);
    const LevelPrototype& level = *saved.front();
    EXPECT_EQ(EquationOf(level), "x + b = c");
    // The winning move of the test has become the level's best solution, and its one move the best
    // count.
    EXPECT_EQ(Write(level.m_BestSolution), "{c + -b}");
    EXPECT_EQ(level.m_BestCountPossible, 1);
    EXPECT_EQ(level.m_DeckMode, DeckMode::Board);
    EXPECT_EQ(level.m_LRule.size(), 28U);
}

// Three taps in turn: the first falls on the panel, the second beside it and closes it, and only
// the third reaches the card and removes the zero.
TEST(LevelEditor, AnOpenPanelKeepsTapsFromTheCardsUnderItAndTheOneThatClosesItToo) {
    EditorTable editor{{"x + 0 = 0 + b"}};
    editor.Open(0);
    editor.PushPanel("BtParams");
    editor.Tap("left:0");
    EXPECT_EQ(editor.Equation(), "x + 0 = 0 + b");
    editor.Tap("right:0");
    EXPECT_FALSE(editor.Bench().Drawn().HasText("Guidance"));
    EXPECT_EQ(editor.Equation(), "x + 0 = 0 + b");
    editor.Tap("right:0");
    EXPECT_EQ(editor.Equation(), "x + 0 = b");
}

TEST(LevelEditor, AListOverTheBoardKeepsTapsFromTheCardsUnderIt) {
    EditorTable editor{{"x = b + 0"}};
    editor.Open(0);
    editor.Push("Tutorial : \nNone");
    // The zero lies under the open list. Had the tap gone through, the equation would now be "x =
    // b".
    editor.Tap("0");
    EXPECT_EQ(editor.Equation(), "x = b + 0");
}

TEST(LevelEditor, SavesOverTheLevelOnTheBoardAndNotOverARowThatWasOnlyLookedAt) {
    EditorTable editor{{"x + 0 = a", "x = b"}};
    editor.Open(0);
    editor.Tap("0");
    editor.PushPanel("BtFinder");
    // Only selects the second row. The save that follows must go to the level opened before, whose
    // zero was tapped away, and leave "x = b" as it is.
    editor.Push("x=b");
    editor.PushPanel("BtFinder");
    editor.Push("Sauvegarder");
    const leveltools::LevelList saved = editor.Saved();
    ASSERT_EQ(saved.size(), 2U);
    EXPECT_EQ(EquationOf(*saved[0]), "x = a");
    EXPECT_EQ(EquationOf(*saved[1]), "x = b");
}

TEST(LevelEditor, TheListStaysOpenUntilOneOfItsLevelsIsOnTheBoard) {
    EditorTable editor{{"x = a", "x = b"}};
    // With no level on the board the push does not close the list, as there would be nothing to
    // work on.
    editor.PushPanel("BtFinder");
    EXPECT_TRUE(editor.Bench().Drawn().HasText("Nouveau"));

    editor.Open(1);
    EXPECT_FALSE(editor.Bench().Drawn().HasText("Nouveau"));
    editor.PushPanel("BtFinder");
    editor.Push("Dupliquer");
    EXPECT_EQ(editor.Chapter().size(), 3U);
    editor.Push("Supprimer");
    EXPECT_EQ(editor.Chapter().size(), 2U);

    // Its own level is gone now.
    editor.Push("x=b");
    editor.Push("Supprimer");
    // The level on the board has left the chapter by now, so the list refuses to close, as it did
    // at the start.
    editor.PushPanel("BtFinder");
    EXPECT_TRUE(editor.Bench().Drawn().HasText("Nouveau"));
}

// What a level's file says, without its hidden clock and the places, which the board finds anew.
std::string WhatStays(const LevelPrototype& level) {
    Json config = level.DataToJson().at("config");
    // The config is a copy, so taking fields out of it does not touch the level.
    config.erase("timer");
    for (const char* side : {"expressionLeft", "expressionRight"}) {
        for (Json& term : config.at(side)) term.erase("position");
    }
    return config.dump();
}

TEST(LevelEditor, AShippedLevelThatIsOnlySavedKeepsAllElse) {
    EditorTable editor;
    // Puts a shipped chapter in place of the one the editor came with. It must be opened again,
    // since the levels in memory are still the old ones.
    Files::WriteSafely(leveltools::OpenChapter::m_DataChapterPath / leveltools::ChapterFiles::kLevels,
                       Resources::LoadText("LevelCV2/Chapter09").value());
    leveltools::OpenChapter::Open("01");
    const leveltools::LevelList shipped = editor.Chapter();
    // An empty chapter would let the loop below pass without having compared anything.
    ASSERT_FALSE(shipped.empty());
    for (std::size_t row = 0; row < shipped.size(); ++row) {
        // Calls what the list calls when a level is picked, and then gives the board a second to
        // lay it out before it is saved.
        editor.Finder().m_SelectLvlPto(shipped[row]);
        editor.Bench().RunFor(1);
        editor.Push("Sauvegarder");
        EXPECT_EQ(WhatStays(*editor.Saved()[row]), WhatStays(*shipped[row])) << row;
    }
}

TEST(LevelEditor, ALevelFromAFileOfItsOwnJoinsTheChapter) {
    EditorTable editor{{"x = a"}};
    const auto file = editor.Bench().UserFolder() / "level.txt";
    Files::WriteSafely(file, editor.Chapter()[0]->ToPrettyJson());
    editor.Finder().m_SelectFileSelectionFunc(file);
    editor.PushPanel("BtFinder");
    EXPECT_EQ(editor.Equation(), "x = a");
    // The level is added as a second one, although it equals the first. It does not replace it.
    EXPECT_EQ(editor.Chapter().size(), 2U);
}

TEST(LevelEditor, FoldersInTheListAreMadeCopiedAndDeleted) {
    EditorTable editor;
    // Without a chapter the list shows folders, and its buttons work on these.
    editor.Finder().Init({});
    editor.Push("Nouveau");
    EXPECT_EQ(editor.Finder().SelectedDirectory(), "Dossier_lvl_0");
    Files::WriteSafely(editor.Finder().Folder() / "Dossier_lvl_0/level.txt", "{}");
    editor.Push("Dupliquer");
    // A copy takes the next free number and becomes the selected folder, so the deletion below
    // hits the copy and leaves the first one.
    EXPECT_EQ(editor.Finder().SelectedDirectory(), "Dossier_lvl_1");
    EXPECT_TRUE(std::filesystem::exists(editor.Finder().Folder() / "Dossier_lvl_1/level.txt"));
    editor.Push("Supprimer");
    EXPECT_THAT(leveltools::ChapterFiles::FolderNames(editor.Finder().Folder()), ElementsAre("01", "Dossier_lvl_0"));
}

TEST(LevelEditor, EachSwitchOfTheParametersIsWrittenIntoTheLevel) {
    EditorTable editor{{"x = a"}};
    editor.Open(0);
    // The edited level changes with each switch, so its first state has to be copied before any is
    // flipped.
    const auto before = editor.Edited().CopyTo();
    editor.PushPanel("BtParams");
    // Pairs each label with the field it must change. One table serves for flipping and for
    // checking, so a new switch needs one line here.
    constexpr std::pair<const char*, bool LevelPrototype::*> kSwitches[] = {
        {"Guidance", &LevelPrototype::m_Guidance},
        {"Inline", &LevelPrototype::m_FormatInLine},
        {"FxDrawBox", &LevelPrototype::m_FxDrawBox},
        {"FxDrawXParticles", &LevelPrototype::m_FxDrawXParticles},
        {"FxRadar", &LevelPrototype::m_FxRadar},
        {"FxShowChains", &LevelPrototype::m_FxShowChains},
        {"FxCrack", &LevelPrototype::m_FxCrack},
        {"SoundCrack", &LevelPrototype::m_SoundCrack},
        {"CardHole", &LevelPrototype::m_CardHoleMode},
        {"OneCardInDeck", &LevelPrototype::m_OneCardInDeck},
        {"LeftSideOnly", &LevelPrototype::m_DisplayLeftSideOnly},
        {"DisplayHorizontaly", &LevelPrototype::m_DisplayHorizontaly},
        {"ShowStarYum", &LevelPrototype::m_ShowStarYum},
        {"ShowStarNbCoup", &LevelPrototype::m_ShowStarNbCoup},
    };
    for (const auto& [label, flag] : kSwitches) editor.Flip(label);
    // These buttons show their present value, and a push moves on to the next one: the history
    // from No to NextLineAutomatic, the card type from Pokemon to Letter.
    editor.Push("HistoryM : No");
    editor.Push("PreferedCardType : Pokemon");
    editor.PushPanel("BtParams");
    editor.Push("Sauvegarder");
    const leveltools::LevelList saved = editor.Saved();
    // A shared pointer has no operator for pointers to members, hence the plain pointer.
    for (const auto& [label, flag] : kSwitches) EXPECT_NE(saved[0].get()->*flag, before.get()->*flag) << label;
    EXPECT_EQ(saved[0]->m_HistoryMode, LevelPrototype::HistoryMode::NextLineAutomatic);
    EXPECT_EQ(saved[0]->m_PreferedCardType, equation::CardType::Letter);
}

TEST(LevelEditor, AChoiceThatDoesNotExistLeavesTheLastOne) {
    constexpr std::string_view kValues[] = {"No", "Yes"};
    leveltools::BtPresetValue choice{"Answer", kValues};
    EXPECT_TRUE(choice.setToValue("Yes"));
    EXPECT_FALSE(choice.setToValue("Perhaps"));
    // Two values have the indices 0 and 1, so 2 is the first one out of range.
    EXPECT_FALSE(choice.setValueFromIndex(2));
    EXPECT_EQ(choice.getActualValue(), "Yes");
    // A click goes to the next value and from the last back to the first. With no values at all it
    // must still work, and the value is then empty.
    choice.Clicked();
    EXPECT_EQ(choice.getActualValue(), "No");
    choice.SetLValues({});
    choice.Clicked();
    EXPECT_EQ(choice.getActualValue(), "");
}

TEST(LevelEditor, TheDeckIsWhatWasPickedWithEachCardOnOneSideOnly) {
    EditorTable editor{{"x + a = b"}};
    editor.Open(0);
    editor.PushPanel("BtDeck");
    editor.Push("Choix");
    // 3 and -3 are the two sides of one card, so the later pick takes the place of the earlier.
    // The deck then has -3 and 5, and a bubble that nobody picked.
    for (const char* face : {"3", "-3", "5"}) {
        editor.Bench().Tap(editor.Bench().Drawn().Pictures(std::string("Images/Cartes/") + face).at(0).Center());
    }
    // The press beside the panel closes it, and deals the cards.
    editor.Tap(Vector2{980, 560});
    EXPECT_EQ(editor.Deck(), "-3 () 5");
    editor.Push("Sauvegarder");
    // The file uses names of its own for the cards: "-N3" is the -3 and "Bubble" the () seen on
    // the table.
    EXPECT_THAT(editor.Saved().front()->m_LDeckCardStr, ElementsAre("-N3", "Bubble", "N5"));
    EXPECT_EQ(editor.Saved().front()->m_DeckMode, DeckMode::Selected);
}

TEST(LevelEditor, WithoutABoxNothingIsTestedOrStored) {
    EditorTable editor{{"x = a"}};
    editor.Open(0);
    // Rubbing out the only term of a side leaves a 0 there, and with it a level that has no x to
    // solve for.
    editor.PushPanel("BtRubber");
    editor.Tap("x");
    EXPECT_EQ(editor.Equation(), "0 = a");
    for (const char* button : {"Tester", "Sauvegarder"}) {
        editor.Push(button);
        EXPECT_TRUE(editor.Bench().Drawn().HasText("WARNING NO X IN EQUATION")) << button;
        EXPECT_EQ(editor.Screen().LevelMode(), play::LevelHost::Mode::Edition);
    }
    // The refused save has left the file with the level as it was before.
    EXPECT_EQ(EquationOf(*editor.Saved().front()), "x = a");
}

TEST(LevelEditor, SavesAndTestsWhatIsOnTheBoardOnceTheMoveIsOver) {
    // Lets go and returns at once, without time for the board to finish, so that the button is
    // pushed while the move is still running.
    const auto drag = [](EditorTable& editor, const Spot& from, const Spot& to) {
        editor.Press(from);
        editor.MoveTo(to);
        editor.Release();
    };
    const struct {
        const char* equation;
        std::function<void(EditorTable&)> move;
        const char* expected;
    } kMoves[] = {
        {"a*(x + b) = 2", [&](auto& editor) { drag(editor, "a", editor.Above("(x + b)", 0)); }, "(a*x + a*b) = 2"},
        // Half of it is given up.
        {"(x*a + x*b) = 2", [&](auto& editor) { drag(editor, "x", editor.Above("(x*a + x*b)", 0)); },
         "(x*a + x*b) = 2"},
        {"x + -1*-a = 2",
         [&](auto& editor) {
             // Each tap goes straight to the bench. The two minus signs cancel, and the board must
             // have settled on 1*a before it is stored or tested.
             for (int tap = 0; tap < 2; ++tap) editor.Bench().Tap(editor.At("-a"));
         },
         "x + 1*a = 2"},
    };
    for (const auto& [equation, move, expected] : kMoves) {
        for (const char* button : {"Sauvegarder", "Tester"}) {
            SCOPED_TRACE(fmt::format("{} in {}", button, equation));
            // Each button gets an editor of its own, since the first push would already have
            // brought the move to its end.
            EditorTable editor{{equation}};
            editor.Open(0);
            move(editor);
            editor.Push(button);
            EXPECT_EQ(editor.Equation(), expected);
            // A test shows its result in the edited level, a save in the file. The string_view is
            // there to compare letters, as comparing two char pointers would only compare
            // addresses.
            EXPECT_EQ(EquationOf(button == std::string_view("Tester") ? editor.Edited() : *editor.Saved().front()),
                      expected);
        }
    }
}

TEST(LevelEditor, ARecordedTestIsKeptWhenItWinsAndCanBeShown) {
    EditorTable editor{{"x + 0 = a"}};
    editor.Open(0);
    const auto file = play::LevelRecorder::TargetPath("Ch01-Lvl0");
    editor.Push("Record Test");
    editor.Push("Tester");
    // Left without a win, so there is nothing worth keeping and no file may appear.
    editor.Push("Retour Editor");
    EXPECT_FALSE(std::filesystem::exists(file));

    // Recording is asked for again before the second test, which is won by tapping the zero away.
    editor.Push("Record Test");
    editor.Push("Tester");
    editor.Bench().RunFor(1);
    editor.Tap("0");
    editor.Push("Retour Editor");
    EXPECT_TRUE(std::filesystem::exists(file));

    editor.Push("Tester");
    editor.Push("Play Solution");
    // No card is touched here: the recording just made has to bring the equation to "x = a" by
    // itself.
    EXPECT_TRUE(editor.Bench().RunUntil([&] { return editor.Equation() == "x = a"; }));
}

TEST(LevelEditor, ABoxBesideAWrongAnswerIsNoWin) {
    EditorTable editor{{"x + a = b"}};
    editor.Open(0);
    editor.PushPanel("BtParams");
    // With guidance on, a card put on one side would have to go to the other side as well.
    editor.Flip("Guidance");
    editor.PushPanel("BtParams");
    editor.PushPanel("BtDeck");
    editor.Push("Board");
    editor.PushPanel("BtDeck");
    editor.Push("Tester");
    // Without guidance nobody asks for the other side.
    editor.Tap("deck:a");
    // The tap has turned the card to -a. On top of a it gives 0, but b gets no -a, so "x = b" has
    // x alone and is still not the solution of "x + a = b".
    editor.Drag("deck:-a", "left:a");
    editor.Tap("0");
    EXPECT_EQ(editor.Equation(), "x = b");
    EXPECT_THAT(editor.Edited().m_LBestSolution, IsEmpty());
}

TEST(LevelEditor, WhatTheSolverLaysOutIsNoWinOfTheDesigners) {
    EditorTable editor{{"x + a = b"}};
    editor.Open(0);
    editor.Push("Tester");
    editor.Push("Solve");
    while (!board::LevelFunc::IsWon()) editor.Push("Next");
    // The board does count as won here, so the solver's steps have to be kept apart from the moves
    // of a player.
    EXPECT_THAT(editor.Edited().m_LBestSolution, IsEmpty());
}

TEST(LevelEditor, TheFormTakesNumbersAndLeavesTheRest) {
    EditorTable editor{{"x = a"}};
    editor.Open(0);
    // The cursor goes to the end first, so the text is added to what the field already holds.
    const auto type = [&](Vector2 field, const char* text) {
        editor.Bench().Tap(field);
        editor.Bench().PressKey(Key::End);
        editor.Bench().Type(text);
    };
    type({970, 595}, "7");
    type({385, 35}, "4");
    // The letter does not make a number, so the level keeps the 4.
    type({385, 35}, "x");
    EXPECT_EQ(editor.Edited().m_BestCountPossible, 7);
    EXPECT_EQ(editor.Edited().m_NbrStarsRequired, 4);
    // Escape only leaves the field.
    editor.Bench().PressKey(Key::Escape);
    // While a field has the keyboard the key belongs to that field. Without one it would leave the
    // editor.
    EXPECT_FALSE(editor.Screen().IsLeavingScene());

    editor.Push("Tutorial : \nNone");
    editor.Push("Kill0s");
    // The list shows short names and the level stores the full one. "None" is stored as an empty
    // text.
    EXPECT_EQ(editor.Edited().m_IntroTuto, "MthTutoKill0s");
    editor.Push("None");
    EXPECT_EQ(editor.Edited().m_IntroTuto, "");
}

TEST(LevelEditor, ABackgroundIsChosenByItsPicture) {
    EditorTable editor{{"x = a"}};
    editor.Open(0);
    editor.Push("Load Bg");
    // Looks at the screen anew on each call, as the same picture is first a thumbnail and later
    // the background.
    const auto drawn = [&] { return editor.Bench().Drawn().Pictures("Fond2b"); };
    ASSERT_EQ(drawn().size(), 1U);
    editor.Bench().Screenshot("Thumbs");
    editor.Tap(drawn().at(0).Center());
    editor.Bench().RunFrames();
    EXPECT_EQ(editor.Edited().m_BackgroundImage, "Fond2b");
    ASSERT_EQ(drawn().size(), 1U);
    // The list with its thumbnail is gone, and the one picture left is wide enough to fill the
    // board.
    EXPECT_GE(drawn().at(0).rect.width, 1024);
}

TEST(LevelEditor, TheLogTellsHowTheSidesCompare) {
    // One equation for each verdict: equal sides, sides that differ only in sign, and sides with
    // nothing in common.
    for (const auto& [equation, verdict] :
         {std::pair{"x + a = a + x", "SameSign"}, {"x = -x", "OppositeSign"}, {"x = a", "DifferentValue"}}) {
        EditorTable editor{{equation}};
        editor.Open(0);
        editor.Push("Compare");
        EXPECT_EQ(editor.Bench().Logs().back().message, verdict);
    }
}

TEST(LevelEditor, LeavingATestLeavesNothingBehind) {
    // An empty scene under the map's name, so that leaving the editor has somewhere to go.
    const SceneEntry chapterMap{"ScCreateChapter", [](Scene&) {}};
    EditorTable editor{{"x = a"}, {.width = 1920, .height = 1080}};
    // The editor keeps to 4:3, so a height of 1080 gives a width of 1440. The full window has to
    // be back once the scene is left.
    EXPECT_EQ(Screen::Size(), (Vector2{1440, 1080}));
    editor.Open(0);
    editor.Push("Tester");
    EXPECT_EQ(editor.Screen().LevelMode(), play::LevelHost::Mode::PlayTest);
    editor.Bench().PressKey(Key::Escape);
    EXPECT_TRUE(editor.Bench().RunUntilScene("ScCreateChapter"));
    EXPECT_EQ(Screen::Size(), (Vector2{1920, 1080}));
    // This flag is static and would outlive the scene. Left on, it would go on acting on the rules
    // of levels played afterwards.
    EXPECT_FALSE(rules::RlRuleBase::m_ForceActivation);
}

}  // namespace
}  // namespace test
