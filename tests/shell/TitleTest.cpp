// The title screen with its popups, and the opening that it leads a beginner to.

#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "gui/app/AppStatusManager.h"
#include "gui/app/ProfileContext.h"
#include "gui/support/FakeHost.h"
#include "levels/ChapterBank.h"
#include "levels/ILevelBundleManager.h"
#include "levels/LevelBank.h"
#include "levels/ProgressionManager.h"
#include "shell/menus/AgeGatePopUp.h"
#include "shell/menus/ChapterChoice.h"
#include "shell/root/StartGame.h"
#include "shell/support/TestApp.h"
#include "shell/title/ExtrasPopup.h"
#include "shell/title/IntroMenu.h"

namespace test {
namespace {

using namespace engine;
using levels::LockState;
using shell::IntroMenu;

constexpr const char* kQuestion = "Do you want to stop playing?";

class Title : public testing::Test {
protected:
    IntroMenu& Menu() const { return *Scenes::FindComponent<IntroMenu>(); }
    levels::Progression& Progress() const { return app.Resolve<levels::ProgressionManager>().Progression(); }
    bool Shows(std::string_view picture) const { return app.Drawn().HasPicture(picture); }
    void TapPicture(std::string_view picture) { app.Tap(app.Drawn().Pictures(picture).at(0).Center()); }

    void ComeBack() {
        Menu().gui::Menu::LoadScene("Intro", gui::Menu::Fading::None);
        app.RunFor(1);
    }

    void Escape() {
        app.PressKey(Key::Escape);
        app.RunFor(0.3f);
    }

    // Stand in for screens that these tests are not about.
    SceneEntry play{"MathPlay", [](Scene&) {}};
    SceneEntry practice{"ScMenuChapPractice", [](Scene&) {}};
    TestApp app{"Intro"};
};

TEST_F(Title, AFirstStartShowsTenEggsAndWarnsOfNothing) {
    app.RunFor(1);
    for (int number = 1; number <= 10; ++number) EXPECT_TRUE(Shows("SkelksQuarter/L" + std::to_string(number) + "_01"));
    EXPECT_THAT(app.Logs(), testing::Each(testing::Field(&LogEntry::type, LogType::Log)));
    EXPECT_THAT(app.TakeSounds(), testing::ElementsAre("Music/SndLoop_Game_WhilePlaying"));
}

TEST_F(Title, CreaturesHaveGrownAsFarAsTheChildHasComeAndDriftWithTheirIslands) {
    Progress().GetOrCreateBundle().GetOrCreateChapter(0).lastLevelWon = true;
    Progress().GetOrCreateBundle().GetOrCreateChapter(3).lastLevelWon = true;
    ComeBack();
    EXPECT_TRUE(Shows("SkelksQuarter/L1_08"));
    EXPECT_TRUE(Shows("SkelksQuarter/L4_01")) << "its chapter is locked";

    const auto middle = [&](const char* picture) { return app.Drawn().Pictures(picture).at(0).Center(); };
    const Vector2 before = middle("Island1");
    float furthest = 0;
    for (int second = 0; second < 30; ++second) {
        app.RunFor(1);
        furthest = std::max(furthest, Distance(middle("Island1"), before));
        EXPECT_LT(Distance(middle("SkelksQuarter/L1_08"), middle("Island1") - Vector2{0, 48}), 1);
    }
    EXPECT_THAT(furthest, testing::AllOf(testing::Gt(2), testing::Lt(16)));
}

TEST_F(Title, PlayLeadsABeginnerThroughTheOpeningIntoTheFirstLevel) {
    app.Tap("Play");
    ASSERT_TRUE(app.RunUntilScene("IntroLevel1"));
    app.RunFor(4.5f);
    EXPECT_TRUE(Shows("BoxEyes"));
    app.RunFor(4);
    EXPECT_FALSE(Shows("BoxEyes") || Shows("BtnSuivant"));
    app.RunFor(5.5f);
    EXPECT_TRUE(app.Drawn().HasText("Somebody lives in this box.\nGet it alone on its side, and it opens."));
    ASSERT_TRUE(app.RunUntilScene("MathPlay", 3));
    EXPECT_EQ(app.Resolve<gui::ProfileContext>().LevelToLoad(), levels::LevelBank::GetSubLevelFilename(0, 0));
}

TEST_F(Title, TheOpeningIsCutShortByItsButtonOrByEscape) {
    app.RestartIn("IntroLevel1");
    ASSERT_TRUE(app.RunUntil([&] { return Shows("BtnSuivant"); }));
    TapPicture("BtnSuivant");
    EXPECT_TRUE(app.RunUntilScene("MathPlay", 2.5f));

    app.RestartIn("IntroLevel1");
    Escape();
    EXPECT_TRUE(app.RunUntilScene("MathPlay", 2.5f));
}

TEST_F(Title, WithOneStarPlayLeadsToTheChaptersAndEscapeBack) {
    Progress().GetOrCreateBundle().GetOrCreateChapter(0).GetOrCreateLevel("00").stars = 1;
    app.Tap("Play");
    ASSERT_TRUE(app.RunUntilScene("ScMenuChap"));
    Escape();
    ASSERT_TRUE(app.RunUntilScene("Intro"));
    app.RunFor(1);
    TapPicture("btnOptions");
    EXPECT_TRUE(app.RunUntilScene("ScOption"));
}

TEST_F(Title, PracticeHasItsOwnChaptersAndItsOwnProgress) {
    const auto state = [&] {
        return Progress().currentBundle + app.Resolve<levels::ChapterBank>().chapters.at(0).text;
    };
    const std::string main = state();
    app.Tap("Extras");
    app.Tap("ExtrasPopup/Practice");
    ASSERT_TRUE(app.RunUntilScene("ScMenuChapPractice"));
    EXPECT_EQ(Progress().currentBundle, "Practice");
    EXPECT_LT(app.Resolve<levels::ChapterBank>().GetNbChapter(), 10);

    app.RestartIn("Intro");
    shell::SwitchBundle(*Scenes::Active().FindContainer(), shell::BundleSide::Practice);
    app.Tap("Play");
    EXPECT_EQ(state(), main);
}

TEST_F(Title, OnSideBItIsNightAndTheLargeButtonLeadsToPractice) {
    gui::ProfileContext::m_IsSideA = false;
    ComeBack();
    EXPECT_TRUE(Shows("fondB") && Shows("Firefly"));
    EXPECT_FALSE(Shows("Island1") || app.Sees("Play"));
    EXPECT_EQ(Progress().currentBundle, "Practice");

    Menu().OnClickChangeSide();
    app.RunFrames();
    EXPECT_TRUE(Shows("fondA") && Shows("SkelksQuarter/L1_01") && app.Sees("Play"));
    Menu().OnClickChangeSide();
    app.RunFrames();
    app.Tap("Practice");
    EXPECT_TRUE(app.RunUntilScene("ScMenuChapPractice"));
}

TEST_F(Title, ItAsksBeforeItQuits) {
    const std::function<void()> noes[] = {[&] { Escape(); }, [&] { TapPicture("Cross64"); }};
    for (const auto& sayNo : noes) {
        app.PressKey(Key::Escape);
        app.PressKey(Key::Return);
        app.RunFor(0.5f);
        EXPECT_TRUE(app.Drawn().HasText(kQuestion)) << "an answer in its first moment doesn't count";
        EXPECT_FALSE(app.Sees("Play"));
        sayNo();
        app.RunFrames();
        EXPECT_TRUE(app.Sees("Play"));
    }
    TapPicture("ButQuit");
    app.RunFor(0.5f);
    EXPECT_FALSE(Application::IsQuitting());
    TapPicture("Tick64");
    app.RunFrames();
    EXPECT_TRUE(Application::IsQuitting());
}

TEST_F(Title, TheExtrasKeepPressesFromThePageAndCloseWithoutAQuestion) {
    app.Tap("Extras");
    TapPicture("btnOptions");
    TapPicture("ButQuit");
    Escape();
    EXPECT_FALSE(app.Sees("ExtrasPopup") || app.Drawn().HasText(kQuestion));

    app.Tap("Extras");
    app.Tap("Close");
    app.Tap("Extras");
    app.Tap("HallOfFame");
    ASSERT_TRUE(app.RunUntilScene("ScHallOfFame"));
    Escape();
    ASSERT_TRUE(app.RunUntilScene("Intro"));
    EXPECT_FALSE(app.Sees("ExtrasPopup"));
}

TEST_F(Title, UnderAHostsDialogOnlyEscapeCounts) {
    IntroMenu::DisableGUI = true;
    app.Tap("Extras");
    app.Tap("Play");
    TapPicture("ButQuit");
    EXPECT_TRUE(app.Sees("Play"));
    EXPECT_FALSE(Menu().IsLeavingScene());
    Escape();
    EXPECT_TRUE(app.Drawn().HasText(kQuestion));
}

TEST_F(Title, AHostMayTakeAwayTheWayOutAndSendTheGiftStraightToPractice) {
    struct StrictHost : FakeHost {
        bool CanShowQuitButton() const override { return false; }
        bool CanUseDiplomaFeature() const override { return false; }
    };
    app.Restart();
    const auto host = std::make_shared<StrictHost>();
    shell::StartGame("Intro", [&](Container& scene) { scene.BindInstance(host).As<gui::IAppContextServiceLayer>(); });
    gui::AppContextLayerHelper::implementation = host.get();
    app.RunFrames();

    app.Tap(Vector2{50, 50});
    EXPECT_FALSE(Shows("ButQuit") || app.Drawn().HasText(kQuestion));
    app.Tap("Extras");
    EXPECT_TRUE(app.RunUntilScene("ScMenuChapPractice"));
}

TEST_F(Title, TheGateOpensOnlyForOneLongPressOnItsSheet) {
    constexpr Vector2 kSheet{512, 450};
    constexpr Vector2 kBeside{100, 450};
    const struct {
        const char* what;
        std::function<void(ScriptedFinger&)> does;
        int passes;
    } cases[] = {
        {"holds", [&](auto& finger) { finger.Press(kSheet).Wait(7).Release(); }, 1},
        {"lets go", [&](auto& finger) { finger.Press(kSheet).Wait(2.9f).Release(); }, 0},
        {"slides off", [&](auto& finger) { finger.Press(kSheet).MoveTo(kBeside).MoveTo(kSheet).Wait(4).Release(); }, 0},
        {"presses beside", [&](auto& finger) { finger.Press(kBeside).Wait(4).Release(); }, 0},
        {"escapes", [&](auto& finger) { finger.Press(kSheet).Wait(1).PressKey(Key::Escape).Wait(4).Release(); }, 0},
    };
    for (const auto& [what, does, passes] : cases) {
        int passed = 0;
        Menu().m_AgeGatePopUp->Open([&] { ++passed; });
        app.RunFrames();
        ASSERT_EQ(app.TextOf("AgeGate/Title"), "For grown-ups");
        does(app.Finger());
        app.RunFinger();
        app.RunFor(1);
        EXPECT_EQ(passed, passes) << what;
        EXPECT_FALSE(app.Sees("AgeGate") || app.Drawn().HasText(kQuestion)) << what;
    }
}

TEST_F(Title, OnlyAGrownUpReachesTheLinksOfTheAboutScreen) {
    app.Tap("Extras");
    app.Tap("About");
    EXPECT_FALSE(app.RunUntilScene("ScAbout", 5));
    Escape();
    app.Tap("About");
    app.Press({512, 450});
    EXPECT_TRUE(app.RunUntilScene("ScAbout", 5));
}

TEST_F(Title, EveryCaptionFitsInEveryLanguage) {
    const auto expectNoFault = [&](std::string_view language) {
        app.RunFrames(2);
        EXPECT_THAT(app.ScreenFaults(), testing::IsEmpty()) << language;
    };
    for (const gui::LanguageInfo& each : gui::AllLanguages()) {
        app.Resolve<gui::AppStatusManager>().SetCurrentLanguage(each.language);
        expectNoFault(each.name);
        app.Tap("Extras");
        expectNoFault(each.name);
        Escape();
        Menu().m_AgeGatePopUp->Open({});
        expectNoFault(each.name);
        Escape();
    }
    EXPECT_EQ(app.TextOf("Play"), "Грати");
}

TEST(ExtrasPopup, ALineIsBrokenAtTheNextSpaceAndNeverInAWord) {
    EXPECT_EQ(shell::ExtrasPopup::ReComputeText("a bb marvellous c d", 5), "a bb \nmarvellous \nc d");
    EXPECT_EQ(shell::ExtrasPopup::ReComputeText("да да да", 5), "да да \nда");
}

}  // namespace
}  // namespace test
