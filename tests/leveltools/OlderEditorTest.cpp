// The older editor, and the first solver that it lets loose on a level.

#include <gmock/gmock.h>

#include "gui/app/AppStatusManager.h"
#include "gui/widgets/ButtonManager.h"
#include "leveltools/editor/ScPlayEditor.h"
#include "play/support/Table.h"
#include "shell/support/TestApp.h"

namespace test {
namespace {

using namespace engine;
using gui::AppStatusManager;
using testing::Contains;
using testing::ElementsAre;
using testing::Field;
using testing::HasSubstr;

// Works through the inherited Table helpers: Bench and Level tell Table which app and which level
// to act on, and both look up the current scene at each call.
class OlderEditor : public Table {
public:
    OlderEditor() {
        m_App.Start("ScPlayEditor");
        m_App.RunFor(1);
        Settle();
    }

    TestApp& Bench() const override { return m_App; }
    play::LevelController& Level() const override { return *play::ScPlayBase::m_CurrentScene->levelController; }

    // The cast to a reference throws std::bad_cast when another scene is current, so a test that
    // has left the editor stops here.
    leveltools::ScPlayEditor& Screen() const {
        return dynamic_cast<leveltools::ScPlayEditor&>(*play::ScPlayBase::m_CurrentScene);
    }
    // The mode is static state that the scene has to see, so frames run before anyone looks for
    // the debug buttons.
    void SwitchDebugOn() {
        AppStatusManager::editorMode = AppStatusManager::EditorMode::Debug;
        m_App.RunFrames();
    }
    // Words that are not drawn make value() throw, which ends the test at the missing button.
    void Push(std::string_view words) {
        m_App.Tap(m_App.Drawn().FindText(words).value().Center());
        m_App.RunFor(0.5f);
    }
    // Both fields are tapped at fixed places, the chapter's at x 560 and the level's at x 190, so
    // moving them in the scene breaks this helper. The chapter is loaded first, then the level.
    void Load(const char* level, const char* chapter) {
        m_App.Tap(Vector2{560, 70});
        m_App.Type(chapter);
        Push("LOAD Chpt");
        m_App.Tap(Vector2{190, 70});
        m_App.Type(level);
        Push("LOAD Lvl");
    }

private:
    mutable TestApp m_App;
};

TEST(OlderEditor, SolvesAShippedLevelAndComparesTheAnswer) {
    OlderEditor editor;
    EXPECT_FALSE(editor.Bench().Drawn().HasText("Run Test"));
    editor.SwitchDebugOn();
    editor.Load("20", "5");
    EXPECT_EQ(editor.Equation(), "k*(x + b) = d");
    editor.Push("Run Test");
    // Dividing by k gives x + b = d/k, and moving b across gives this line.
    EXPECT_EQ(editor.Equation(), "x = d/k + -b");
    EXPECT_THAT(editor.Bench().Logs(), Contains(Field(&LogEntry::message, "Verdict : SameSign")));
}

TEST(OlderEditor, TheSolverUsesOnlyWhatIsSwitchedOn) {
    OlderEditor editor;
    editor.SwitchDebugOn();
    editor.Load("20", "5");
    editor.Push("SolverDebug");
    // Steps and rules are switched separately, so both sets go off before the run may leave the
    // equation as it was loaded.
    editor.Push("All Steps to False");
    editor.Push("All Rules to False");
    editor.Push("Run Test");
    EXPECT_EQ(editor.Equation(), "k*(x + b) = d");
}

TEST(OlderEditor, WhatCannotBeLoadedIsLoggedAndChangesNothing) {
    OlderEditor editor;
    editor.SwitchDebugOn();
    const std::string before = editor.Equation();
    editor.Load("99", "five");
    // ElementsAre also fixes the order: the chapter's error comes first, and the level is still
    // tried after it.
    EXPECT_THAT(editor.Bench().TakeErrors(), ElementsAre("\"five\" is no chapter", HasSubstr("99")));
    EXPECT_EQ(editor.Equation(), before);
}

TEST(OlderEditor, TheRubberDestroysCardsWhileItIsOn) {
    OlderEditor editor;
    editor.SwitchDebugOn();
    editor.Load("20", "5");
    const Vector2 rubber = editor.Bench().Drawn().Pictures("RubberGrey").at(0).Center();
    editor.Tap(rubber);
    // It swells to more than half as large again, and back.
    const auto zoom = [] { return gui::ButtonManager::Instance().GetButton("BtRubber")->m_Scale.x; };
    // The swelling is awaited first, because the scale starts small and the second wait alone
    // could be met before anything moved.
    EXPECT_TRUE(editor.Bench().RunUntil([&] { return zoom() > 1.55f; }, 1));
    EXPECT_TRUE(editor.Bench().RunUntil([&] { return zoom() < 1.05f; }, 1));
    editor.Tap("left:b");
    EXPECT_EQ(editor.Equation(), "k*(x) = d");
    editor.Tap(rubber);
    // Switching off puts the scale at exactly 1, and the tap on k that follows destroys nothing.
    EXPECT_EQ(zoom(), 1);
    editor.Tap("left:k");
    EXPECT_EQ(editor.Equation(), "k*(x) = d");
}

TEST(OlderEditor, AButtonOfTheSceneCanDestroyOneCard) {
    OlderEditor editor;
    editor.SwitchDebugOn();
    editor.Load("20", "5");
    const auto button = std::make_shared<gui::CVButton>("BtKillCard");
    button->BTUpdate.Add(editor.Bench(), [&] { editor.Screen().KillUp(); });
    gui::ButtonManager::Instance().AddButton(button);
    // b goes with the first tap and k outlives the second, so what the button sets going ends with
    // one card.
    editor.Tap("left:b");
    editor.Tap("left:k");
    EXPECT_EQ(editor.Equation(), "k*(x) = d");
}

TEST(OlderEditor, EscapeLeadsToTheTitle) {
    OlderEditor editor;
    editor.Bench().PressKey(Key::Escape);
    EXPECT_TRUE(editor.Bench().RunUntilScene("Intro"));
}

TEST(OlderEditor, LogsCreatedCardsAtAnyDepth) {
    TestBench bench;
    leveltools::ScPlayEditor::printCpx(*ReadSide("x + 2*[a + b]", equation::CardType::Letter));
    // One entry covers the whole tree, although the sum holds a product and the product holds the
    // group.
    EXPECT_THAT(bench.Logs(), ElementsAre(Field(&LogEntry::message, HasSubstr("CdCpx : "))));
}

}  // namespace
}  // namespace test
