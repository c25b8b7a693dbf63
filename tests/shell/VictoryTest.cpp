/*
 * Opens the scenes that follow a won chapter in a running menu app and checks what is drawn,
 * heard, saved and reached next. A test gets its scene through Open, which restarts the app, picks
 * the chapter and can bind a host in place of the usual one. From then on time passes only as the
 * test runs it, so the order of runs, taps and checks is part of what is tested. The host's rating
 * dialog stays pending until a test completes it.
 */
#include <gmock/gmock.h>

#include "engine/core/ScopeExit.h"
#include "gui/support/FakeHost.h"
#include "levels/LevelTools.h"
#include "play/replay/InputInfoReader.h"
#include "shell/menus/ChapterChoice.h"
#include "shell/root/StartGame.h"
#include "shell/support/MenuApp.h"
#include "shell/victory/Celebration.h"

namespace test {
namespace {

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

// One that asks for a rating, and gives no diplomas.
struct ShopHost : FakeHost {
    bool CanShowRateAppDialog() const override { return true; }
    bool CanUseDiplomaFeature() const override { return false; }
    Task<> RequestRateApp() override { return dialog.GetTask(); }

    // RequestRateApp hands out this source's task, so the request lasts until a test calls
    // SetResult or SetError.
    TaskCompletionSource<> dialog;
};

class Victory : public testing::Test {
protected:
    // Chapters count from 1 here and from 0 in StartChapter_LL: chapter 3 is passed on as 2.
    // Without a host the services stay as StartGame made them.
    void Open(const std::string& scene, int chapter = 1, std::shared_ptr<ShopHost> host = nullptr) {
        app.Restart();
        // Replaced only after the restart, as the scene before may still use the old host through
        // the raw pointer set below.
        publishedHost = host;
        shell::StartGame(scene, [&](Container& services) {
            shell::StartChapter_LL(services, chapter - 1);
            if (!host) return;
            services.BindInstance(host).As<gui::IAppContextServiceLayer>();
            gui::AppContextLayerHelper::implementation = host.get();
        });
        app.RunFrames();
    }

    // It must outlast the scene that it is bound in.
    std::shared_ptr<ShopHost> publishedHost;
    // Declared after publishedHost and so destroyed before it, which keeps the host alive while
    // the app goes down.
    MenuApp app;
};

TEST_F(Victory, TheCreatureBouncesAboutItsMiddleAndTheRaysComeAfterASecond) {
    Open("ScVictory", 3);
    EXPECT_THAT(app.TakeSounds(), ElementsAre("Sons/win_chapter_alt"));
    const auto creature = [&] { return app.Drawn().Pictures("Skelks/L3_08").at(0).rect; };
    app.RunFor(0.2f);
    // The width goes from below 220 to above 500 and settles at 440, so the creature overshoots
    // its final size on the way.
    EXPECT_LT(creature().width, 220);
    app.RunFor(0.55f);
    EXPECT_GT(creature().width, 500);
    // Halfway across 1024 by 768: growing must not move the middle by a pixel or more.
    EXPECT_LT(Distance(creature().Center(), {512, 384}), 1);
    EXPECT_EQ(app.Count("Rays"), 0u);

    app.RunFor(6);
    EXPECT_EQ(creature().width, 440);
    EXPECT_EQ(app.Drawn().Pictures("Rays").at(0).color.a, 1);
}

TEST_F(Victory, TheHostsDialogComesOverTheStageAndTheChaptersFollowHoweverItEnds) {
    for (const bool fails : {false, true}) {
        const auto host = std::make_shared<ShopHost>();
        Open("ScVictory", 1, host);
        app.RunFor(1);
        app.TapPicture("BtnSuivant");
        app.PressKey(Key::Escape);
        // Neither the button nor Escape may leave the scene while the host's task is pending.
        EXPECT_FALSE(app.RunUntilScene("Intro", 3));
        EXPECT_EQ(app.Count("Sky1") + app.Count("Stage1") + app.Count("NewPowerN"), 3u);

        // Both endings must lead on to the chapters; the failure also leaves its message among the
        // errors.
        fails ? host->dialog.SetError(std::make_exception_ptr(Error("no shop"))) : host->dialog.SetResult();
        app.ArriveIn("ScMenuChap");
        if (fails) EXPECT_THAT(app.TakeErrors(), ElementsAre(HasSubstr("exception requesting review:no shop")));
    }
}

// Nothing completes the dialog here, so reaching the chapters also shows that no rating is waited
// for after chapter 4.
TEST_F(Victory, AHostWithoutDiplomasShowsNone) {
    Open("ScVictory", 4, std::make_shared<ShopHost>());
    app.RunFor(1);
    app.TapPicture("BtnSuivant");
    app.ArriveIn("ScMenuChap");

    Open("ScVictoryAll", 10, std::make_shared<ShopHost>());
    app.Tap(Vector2{500, 400});
    EXPECT_FALSE(app.RunUntilScene("Intro", 3)) << "that press came too early";
    // The same tap as before, now that the three seconds of RunUntilScene have passed.
    app.Tap(Vector2{500, 400});
    app.ArriveIn("Intro");
}

TEST_F(Victory, EscapeLeadsToTheTitleWhenNoMenuWasBefore) {
    for (const char* scene :
         {"ScVictory", "ScVictory1", "ScVictoryAll", "ScVictory5", "ScDiplomaInter", "ScDiploma", "ScHallOfFame"}) {
        Open(scene);
        app.EscapeTo("Intro");
    }
}

TEST_F(Victory, EscapeClosesAnOpenGateAndNothingElse) {
    Open("ScVictory");
    shell::AgeGatePopUp& gate = Scenes::FindComponent<shell::VictoryScreen>()->Gate();
    gate.Open([] {});
    app.PressKey(Key::Escape);
    EXPECT_FALSE(gate.IsOpened());
    EXPECT_FALSE(app.RunUntilScene("Intro", 3));
}

TEST_F(Victory, ThePlayThroughTestIsSentOnOnce) {
    Open("ScVictory");
    int calls = 0;
    Open("ScVictory");
    levels::LevelTools::Next = [&](auto&) { ++calls; };
    // Clears the static hook before calls, which it refers to, goes out of scope.
    const ScopeExit forget{[] { levels::LevelTools::Next = {}; }};
    app.RunFor(1);
    EXPECT_EQ(calls, 0);
    play::InputInfoReader::m_SolutionTester = true;
    app.RunFor(1);
    // A whole second of frames with the flag set counts one call, not one per frame.
    EXPECT_EQ(calls, 1);
}

TEST_F(Victory, TheLastOneKeepsAllTenCreaturesInAWideWindowAndIsSavedAtOnce) {
    Open("ScVictoryAll");
    EXPECT_TRUE(app.Progress().practiceUnlocked);
    EXPECT_TRUE(std::filesystem::exists(app.ProfileFile()));
    app.Resize(1792, 768);
    app.RunFor(6);
    for (int number = 1; number <= 10; ++number) {
        // File names count from 1, hence L1 to L10. Only top and bottom are checked, as a window
        // much wider than high is short of height.
        const Rect creature = app.Drawn().Pictures("SkelksDemi/L" + std::to_string(number) + "_08").at(0).rect;
        EXPECT_TRUE(creature.y >= 0 && creature.YMax() <= 768) << creature;
    }
}

TEST_F(Victory, TheHallOfFameShowsEachCreatureAsFarAsItHasGrown) {
    app.Start("Intro");
    app.Chapter(0).lastLevelWon = true;
    app.Chapter(0).GetOrCreateLevel("00").stars = 2;
    // Written out before RestartIn, which begins the app anew.
    app.Resolve<levels::ProgressionManager>().Save();
    app.RestartIn("ScHallOfFame");
    EXPECT_EQ(app.Count("Niche"), 10u);
    // Chapter 0 has its last level won and shows picture 08 of L1; the untouched chapter after it
    // shows 01 of L2.
    EXPECT_EQ(app.Count("SkelksDemi/L1_08") + app.Count("SkelksDemi/L2_01"), 2u);
    EXPECT_THAT(app.Drawn().Texts(), testing::Contains(testing::StartsWith("2/")));
}

}  // namespace
}  // namespace test
