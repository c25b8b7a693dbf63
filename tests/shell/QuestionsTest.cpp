// A question is all that asks for a finger: nothing beside it shines any more, and nothing there takes one, not even
// the buttons in the corners.

#include <gtest/gtest.h>

#include "board/history/CardLineHistory.h"
#include "engine/canvas/Focus.h"
#include "engine/canvas/Probe.h"
#include "engine/graphics/Image.h"
#include "engine/input/Input.h"
#include "framework/settings/Deployment.h"
#include "hub/core/TovariFamilyManager.h"
#include "profiles/sync/ISyncProfileManager.h"
#include "shell/support/MenuApp.h"
#include "shell/support/PlayTable.h"

namespace test {
namespace {

using namespace engine;

// Given to RunFor before a screenshot or a check, so that nothing is judged while it is still
// fading in or out.
constexpr float kUntilAllIsDrawn = 1;

// From 0 to 1.
float BrightestBeside(const Rect& box) {
    // Brightness is the mean of the three channels, so pure red counts as 1/3 and only white
    // reaches 1. Pixels within the box are left out; with a default Rect the search covers the
    // screen.
    const Image screen = Display::Screenshot();
    float brightest = 0;
    for (int y = 0; y < screen.Height(); ++y) {
        for (int x = 0; x < screen.Width(); ++x) {
            if (box.Contains({static_cast<float>(x), static_cast<float>(y)})) continue;
            const Color color = screen.GetPixel(x, y);
            brightest = std::max(brightest, (color.r + color.g + color.b) / 3);
        }
    }
    return brightest;
}

// The box is that of the first drawn picture with this name, so the question must have been asked
// before. The limit of 0.55 lies well below the 0.9 that the tests demand of the same screen
// without a question.
void ExpectAllDarkBeside(std::string_view questionsPicture, TestBench& bench) {
    bench.RunFor(kUntilAllIsDrawn);
    EXPECT_LT(BrightestBeside(bench.Drawn().Pictures(questionsPicture).at(0).rect), 0.55f);
}

TEST(Questions, DarkenTheTitle) {
    MenuApp app;
    app.Start("Intro");
    app.RunFor(kUntilAllIsDrawn);
    // Without a bright place to begin with, the check for darkness would pass on any dim title.
    EXPECT_GT(BrightestBeside({}), 0.9f);
    app.PressKey(Key::Escape);
    ExpectAllDarkBeside("post", app);
}

TEST(Questions, DarkenABoardBeforeAndAfterItsSolution) {
    PlayTable table{"1-2"};
    table.Restart();
    EXPECT_GT(BrightestBeside({}), 0.9f);
    table.PressButton("ShowSolution");
    ExpectAllDarkBeside("popup", table.Bench());

    // Yes plays the solution, and the second question comes only after it, hence the longer limit
    // of 60.
    table.PressButton("BTValidation");
    EXPECT_TRUE(table.Bench().RunUntil([&] { return table.Screen().IsAsking(); }, 60));
    ExpectAllDarkBeside("popup", table.Bench());
}

// The host must be chosen before the app starts. Only "default" names its first scene; the others
// start with an empty name and let the host lead. The text is joined around the host, so "school"
// gives {"serviceLayer": "school"} inside the outer object.
void GoToTitle(MenuApp& app, const std::string& host) {
    framework::Deployment::Use(R"({"AppContextScriptableInstaller": {"serviceLayer": ")" + host + "\"}}");
    app.Start(host == "default" ? "Intro" : "");
    if (host == "school") app.JoinAClass();
    if (host != "family") return;
    app.ArriveIn("OnboardingProfile");
    hub::TovariFamilyManager& hub = *hub::TovariFamilyManager::Instance();
    // The family's way into the game needs a current profile, so one is created and awaited before
    // GoToGame.
    hub.ProfileManager->SetCurrent(app.Await(hub.ProfileManager->SynchronizedCreate("Mira", {})));
    hub.GoToGame(true);
    app.ArriveIn("Intro");
}

TEST(Questions, KeepEveryPressFromTheTitlesCornersWhoeverIsTheHost) {
    const std::pair<const char*, std::vector<const char*>> kHosts[] = {
        {"default", {"Corner/Extras"}},
        {"school", {"MenuButton", "Corner/Extras"}},
        {"family", {"FamilyCorner/Apps", "FamilyCorner/Parents"}},
    };
    for (const auto& [host, corners] : kHosts) {
        SCOPED_TRACE(host);
        MenuApp app;
        GoToTitle(app, host);
        std::vector<Vector2> places;
        // The places are noted while the title is still free, since the question then covers it.
        // The options button is added only where the host shows one.
        for (const char* corner : corners) places.push_back(Probe::Aim(corner));
        if (app.Count("btnOptions") > 0) places.push_back(app.Where("btnOptions"));

        app.PressKey(Key::Escape);
        app.RunFor(kUntilAllIsDrawn);
        for (const Vector2 place : places) {
            app.Tap(place);
            app.RunFor(kUntilAllIsDrawn);
            EXPECT_TRUE(app.SceneName() == "Intro" && app.Count("Images/Fx/post") == 1 && !IsDialogInFront())
                << "after a tap at " << place.x << " " << place.y;
        }
        // With the palm on the screen.
        Input::Post(PointerEvent{.action = PointerEvent::Action::Press, .position = {300, 740}, .pointer = 2});
        // This frame takes in the press of pointer 2, which is not released. The cross must close
        // the question although that finger stays down.
        app.RunFrames();
        app.TapPicture("Images/Fx/Cross64");
        app.RunFor(kUntilAllIsDrawn);
        EXPECT_TRUE(app.Sees(corners.front()) && app.Count("Images/Fx/post") == 0);
    }
}

TEST(Questions, KeepEveryPressFromTheLevelAndTakeEscapeForANo) {
    // There are two zeros so that one can go before the question and the other after it. The first
    // move also gives undo and the history something to bring back.
    LevelText level{"x + 0 + 0 = 2", "Kill0"};
    level.inLine = true;
    level.adjust = [](levels::LevelPrototype& it) {
        it.m_HistoryMode = board::CardLineHistory::HistoryMode::NextLineAutomatic;
    };
    PlayTable table{level};
    table.Restart();
    table.Bench().RunFor(1);
    table.Tap("0");
    table.Bench().RunFor(1);
    const board::CardLineHistory& panel = *table.Screen().historyManager;
    std::vector<Vector2> places{
        board::EquationTile::ReturnButtonRect(panel.TileCentre(board::CardLineHistory::m_NbrEqtTileVide + 1)).Center()};
    for (const char* name : {"Back", "ReplayLevel", "UndoMove", "BTTirette"}) {
        places.push_back(table.ButtonRect(name).Center());
    }

    table.PressButton("ShowSolution");
    ASSERT_TRUE(table.Bench().RunUntil([&] { return table.Screen().IsAsking(); }));
    for (const Vector2 place : places) {
        table.Bench().Tap(place);
        table.Bench().RunFor(0.5f);
        // Each tap would show in one of these: a closed question, a scene being left, or a panel
        // pulled open.
        EXPECT_TRUE(table.Screen().IsAsking() && !table.Screen().IsLeavingScene() && panel.m_Shutter.IsClosed())
            << "after a tap at " << place.x << " " << place.y;
    }
    table.Bench().PressKey(Key::Escape);
    table.Bench().RunFor(1);
    EXPECT_FALSE(table.Screen().IsAsking() || table.Screen().IsLeavingScene());
    // An undo or a replay that had slipped through would have brought back x + 0 + 0 = 2. The last
    // tap then shows that the board takes moves again after the no.
    EXPECT_EQ(table.Equation(), "x + 0 = 2");
    table.Tap("0");
    EXPECT_EQ(table.Equation(), "x = 2");
}

}  // namespace
}  // namespace test
