#include <gmock/gmock.h>

#include "engine/graphics/Screen.h"
#include "engine/graphics/Texture.h"
#include "gui/app/AppStatusManager.h"
#include "gui/app/ProfileContext.h"
#include "gui/widgets/ButtonManager.h"
#include "levels/ChapterManager.h"
#include "levels/LevelBank.h"
#include "levels/LevelTypeUtility.h"
#include "shell/orvel/MapRoads.h"
#include "shell/orvel/ScMenuLevel.h"
#include "shell/support/MenuApp.h"
#include "shell/support/PlayTable.h"

namespace test {
namespace {

using namespace engine;
using levels::LockState;
using shell::MapRoads;
using testing::ElementsAre;

constexpr const char* kFirstMap = "ScMenuLevel1_CV2";

class SecondEdition : public testing::Test {
protected:
    std::string LevelId(int index) const { return app.Resolve<levels::LevelBank>().FindLevelId(index); }
    static const std::string& LevelToLoad() { return gui::ProfileContext::Instance()->LevelToLoad(); }
    // Its tip stands at the foot of the sign's post.
    bool PawnIsAt(Vector2 sign) const { return Distance(app.Where("AvatarRepere"), sign) < 5; }

    MenuApp app;
};

TEST_F(SecondEdition, TheStoryboardTurnsItsPagesAndEndsInTheFirstLevel) {
    app.Start("IntroOrvel");
    app.RunFor(7);
    EXPECT_EQ(app.Count("storyboard2"), 1u);
    app.ArriveIn("MathPlay");
    EXPECT_EQ(LevelToLoad(), LevelId(0));
    app.EscapeTo(kFirstMap);
}

TEST_F(SecondEdition, TheFirstDiplomaLeadsBackToItsOwnIslands) {
    app.Start("ScMenuLevel4_CV2");
    Scenes::FindComponent<gui::Menu>()->LoadScene("ScVictory");
    app.ArriveIn("ScVictory");
    app.TapPicture("BtnSuivant");
    app.ArriveIn("ScDiplomaInter");
    app.EscapeTo("ScMenuChapitre_CV2");
}

TEST_F(SecondEdition, ItsEndLeadsToATitleThatCanBePlayed) {
    app.Start("ScMenuLevel10_CV2");
    Scenes::FindComponent<gui::Menu>()->LoadScene("ScVictoryAll");
    app.ArriveIn("ScVictoryAll");
    app.EscapeTo("Intro");
    EXPECT_TRUE(app.Sees("Play"));
}

TEST_F(SecondEdition, TheBoatShowsTheMovieWhichWaitsToBeSkippedAndComesBack) {
    app.Start(kFirstMap);
    app.TapPicture("boat");
    app.ArriveIn("IntroOrvelMovie");
    for (const char* line : {"Every island hides an egg.", "Open the boxes, and it will grow."}) {
        EXPECT_TRUE(app.RunUntil([&] { return app.Drawn().HasText(line); }, 6)) << line;
    }
    EXPECT_FALSE(app.RunUntilScene(kFirstMap, 10));
    app.TapPicture("ButOK");
    app.ArriveIn(kFirstMap);
}

TEST_F(SecondEdition, AWonChaptersCreatureIsTwiceAsLargeOnASmallScreen) {
    std::vector<float> widths;
    for (const auto screen : {gui::AppStatusManager::Screen::Large, gui::AppStatusManager::Screen::Small}) {
        app.RestartIn("ScWin2");
        app.Resolve<gui::AppStatusManager>().SetScreen(screen);
        app.RunFor(6);  // It has bounced by then, and only shows while the screen is being left.
        app.PressKey(Key::Escape);
        app.RunFrames(2);
        widths.push_back(app.Drawn().Pictures("Skelks/L1_08").at(0).Bounds().width);
        app.TakeErrors();
    }
    EXPECT_NEAR(widths[1] / widths[0], 2, 0.01f);
}

TEST_F(SecondEdition, AnOpenIslandTakesTheMarkerFirstAndALockedOneNothing) {
    app.Start("ScWin2");
    EXPECT_THAT(app.TakeErrors(), ElementsAre(testing::HasSubstr("This class isn't in use")));
    app.EscapeTo("ScMenuChapitre_CV2");
    app.TakeErrors();
    app.Resize(1366, 768);
    app.RunFrames();
    EXPECT_EQ(Screen::Width(), 1024);
    app.Resize(1024, 768);
    app.RunFrames();
    EXPECT_EQ(app.Count("cadenas"), 3u);

    for (const auto& [tapped, marked] : {std::pair{"ile3", "ile2"}, {"ile1", "ile1"}}) {
        app.TapPicture(tapped);
        app.RunFor(2);
        EXPECT_NEAR(app.Where("AvatarRepere").x, app.Where(marked).x, 1);
    }
    app.TapPicture("ile1");
    app.ArriveIn(kFirstMap);
    app.EscapeTo("ScMenuChapitre_CV2");
    app.EscapeTo("Intro");
    EXPECT_TRUE(app.Sees("Play"));
}

TEST_F(SecondEdition, ThePawnWalksToAnOpenLevelAndASecondTapPlaysIt) {
    app.Start(kFirstMap);
    for (int index = 0; index < 3; ++index) app.Chapter(0).levels.at(index).lockState = LockState::Won;
    app.Chapter(0).levels.at(3).lockState = LockState::Opened;
    app.Resolve<levels::ProgressionManager>().Save();
    app.RestartIn(kFirstMap);

    app.TakeSounds();
    app.TapPicture("btnLevelLocked");
    EXPECT_THAT(app.TakeSounds(), ElementsAre("Sons/locked_chapter_or_level/locked_chapter3"));
    const Vector2 fourth = app.Where("btnLevelOpen");
    app.Tap(fourth);
    EXPECT_FALSE(app.RunUntil([&] { return PawnIsAt(fourth); }, 1));
    EXPECT_TRUE(app.RunUntil([&] { return PawnIsAt(fourth); }, 1));
    app.Tap(fourth);
    app.ArriveIn("MathPlay");
    EXPECT_EQ(LevelToLoad(), LevelId(3));
}

TEST_F(SecondEdition, ThePawnGoesOnWithThePlayScreen) {
    app.Start(kFirstMap);
    app.TapPicture("btnLevelOpen");
    app.ArriveIn("MathPlay");
    PlayTable table{app};
    table.AwaitStart();
    table.Tap("0");
    table.AwaitPopup();
    table.PressPlayButton();
    app.EscapeTo(kFirstMap);
    EXPECT_TRUE(PawnIsAt(app.Where("btnLevelOpen")));
}

TEST_F(SecondEdition, ThePracticeHasItsMapsToo) {
    app.Start("ScMenuChapPractice");
    Scenes::FindComponent<gui::Menu>()->LoadScene(kFirstMap);
    app.ArriveIn(kFirstMap);
    const auto levelCount = static_cast<std::size_t>(app.Resolve<levels::LevelBank>().NbLevels());
    EXPECT_GT(levelCount, 5u);
    EXPECT_EQ(app.Count("btnLevelOpen") + app.Count("btnLevelLocked"), levelCount);
}

TEST_F(SecondEdition, ABuildCanPutAButtonForTheHelpOnTheMap) {
    app.Start(kFirstMap);
    const auto button = std::make_shared<gui::CVButton>("BtHelp", Vector2{0.9f, 0.1f}, Vector2{72, 72},
                                                        Texture::Load("Images/Fx/HelpBt"));
    const Subscription press = button->InputDown.Subscribe(shell::ScMenuLevel::BtHelpClicked);
    gui::ButtonManager::Instance().AddButton(button);
    app.RunFrames();
    for (const auto& [picture, type] : {std::pair{"NoHelpBt", levels::LevelTypeUtility::LevelType::GameNoHelp},
                                        {"HelpBt", levels::LevelTypeUtility::LevelType::Game}}) {
        app.Tap(button->GetTrueRect().Center());
        EXPECT_EQ(app.Count(picture), 1u);
        EXPECT_EQ(levels::LevelTypeUtility::levelType, type) << picture;
    }
}

TEST_F(SecondEdition, AMapWithoutLevelsLeavesTheWayBackAndDoesNotSpoilTheNext) {
    app.AddResource("LevelCV2/MenuLevel01.txt", "[]");
    app.Start(kFirstMap);
    EXPECT_EQ(app.Count("AvatarRepere"), 0u);
    auto& chapters = app.Resolve<levels::ChapterManager>();
    chapters.IncrCurrentLevelFromCurrentLevelBundle("AppCV2");
    EXPECT_EQ(chapters.GetCurrentLevelFromCurrentLevelDesign("AppCV2"), 0);
    app.EscapeTo("ScMenuChapitre_CV2");
}

// A fork that joins again, a way back to the start, and a level all by itself.
TEST(MapRoads, EveryLinkHasItsRoadBothWaysAndTheShortestWayIsTaken) {
    levels::LvlNodes nodes;
    for (const Vector2 at : {Vector2{0, 0}, {100, 0}, {200, 90}, {300, 90}, {400, 0}, {200, -300}, {900, 900}}) {
        nodes.push_back({.m_LvlID = static_cast<int>(nodes.size()), .m_IcoPosition = at});
    }
    const std::pair<int, int> links[]{{0, 1}, {1, 2}, {2, 3}, {3, 4}, {1, 4}, {4, 5}, {5, 0}};
    for (const auto& [from, to] : links) levels::ConnectNodes(&nodes[from], &nodes[to]);

    const MapRoads roads{nodes[0]};
    for (const auto& [from, to] : links) {
        const MapRoads::Points back = roads.GetSplineSegment(nodes[to], nodes[from]);
        ASSERT_GT(back.size(), 2u);
        EXPECT_EQ(back.front(), MapRoads::CenterOf(nodes[to]));
        EXPECT_EQ(back.back(), MapRoads::CenterOf(nodes[from]));
    }
    EXPECT_THAT(MapRoads::ComputePathToNode(nodes[3], nodes[5]), ElementsAre(&nodes[3], &nodes[4], &nodes[5]));
    EXPECT_THAT(MapRoads::ComputePathToNode(nodes[2], nodes[0]), ElementsAre(&nodes[2], &nodes[1], &nodes[0]));
    EXPECT_THAT(MapRoads::ComputePathToNode(nodes[0], nodes[6]), testing::IsEmpty());
}

}  // namespace
}  // namespace test
