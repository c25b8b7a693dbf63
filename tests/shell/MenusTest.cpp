/*
 * Plays the level menu and the chapter map from the outside: the tests prepare progress or level
 * data, tap and drag, and then look at pictures, sounds, errors and the scene's name. Progress is
 * changed in a running app, saved, and met again by the menu after a restart. Pictures are found
 * by their texture path, so counting or locating them tells the state of a level or an island. An
 * empty scene takes the place of the play screen, and reaching it is proof that a level was
 * opened.
 */
#include <gmock/gmock.h>

#include "engine/core/Json.h"
#include "engine/core/Resources.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/GUITexture.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/SceneObject.h"
#include "gui/app/ProfileContext.h"
#include "gui/menu/Menu.h"
#include "levels/ChapterManager.h"
#include "levels/ProgressionManager.h"
#include "shell/support/TestApp.h"

namespace {

using namespace engine;
using levels::LockState;
using testing::ElementsAre;
using testing::HasSubstr;

// The answer to a tap on something locked, for levels and islands alike.
constexpr const char* kLockedSound = "Sons/locked_chapter_or_level/locked_chapter3";

class MenusTest : public testing::Test {
protected:
    // Counts from 0, while the pictures count from 1: chapter 0 is "ile1". Changes go straight
    // into the live progress and last only once they are saved.
    levels::Progression::Chapter& Chapter(int index) {
        return app.Resolve<levels::ProgressionManager>().Progression().GetOrCreateBundle().GetOrCreateChapter(index);
    }

    // Starts the game, lets `prepare` change the progress, and only then shows the menu.
    void Open(
        const std::string& scene, const std::function<void()>& prepare = [] {}) {
        app.Start("ProfileContext");
        prepare();
        // Without this save the restart would lose what `prepare` has changed.
        app.Resolve<levels::ProgressionManager>().Save();
        app.RestartIn(scene);
        app.RunFor(2);
    }

    void Win(const std::string& id, int stars) { Chapter(0).GetOrCreateLevel(id) = {id, stars, LockState::Won}; }

    // Puts an edited copy in the place of the shipped chapter. Call it before the menu opens,
    // since the menu builds its levels from this text.
    void EditFirstChapter(const std::function<void(Json&)>& edit) {
        Json chapter = ParseJson(*Resources::LoadText("LevelCV2/Chapter01"));
        edit(chapter["levels"]);
        app.AddResource("LevelCV2/Chapter01.txt", chapter.dump());
    }

    std::size_t Count(std::string_view picture) const { return app.Drawn().Pictures(picture).size(); }
    // Throws if the picture is not drawn, so a missing one fails the test.
    Vector2 Where(std::string_view picture) const { return app.Drawn().Pictures(picture).at(0).Center(); }
    // Seven levels to a row, 110 apart both ways: Tile(8) is column 1 of row 1, at (292, 315).
    static Vector2 Tile(int index) { return {182.0f + 110 * (index % 7), 205.0f + 110 * (index / 7)}; }

    // Stands in for the play screen, which these tests are not about.
    SceneEntry play{"MathPlay", [](Scene&) {}};
    test::TestApp app;
};

TEST_F(MenusTest, ANewPlayerCanStartTheFirstLevelAndNoOther) {
    Open("ScMenuLevel");
    EXPECT_EQ(Count("Scenes/ScMenuLevel/Open"), 1u);
    // With the open one that makes 17 levels.
    EXPECT_EQ(Count("Scenes/ScMenuLevel/Locked"), 16u);
    EXPECT_THAT(app.TakeSounds(), ElementsAre("Music/SndLoop_Game_0"));

    app.Tap(Tile(1));
    EXPECT_THAT(app.TakeSounds(), ElementsAre(kLockedSound));
    app.Tap(Where("Scenes/ScMenuLevel/Open"));
    ASSERT_TRUE(app.RunUntilScene("MathPlay"));
    EXPECT_EQ(gui::ProfileContext::Instance()->LevelToLoad(), "00");
}

TEST_F(MenusTest, WhatACameraForPopupsSeesLiesOverTheChaptersButtons) {
    Open("ScMenuChap");
    Scene& scene = Scenes::Active();
    SceneObject& sheet = scene.CreateObject("Sheet");
    sheet.m_Layer = 9;
    const Texture* picture = Texture::Load("Scenes/ScAbout/Sheet");
    GUITexture::AddTo(sheet, picture, {0, 0, 300, 300});
    Camera& camera = scene.CreateObject("PopupCamera").AddComponent<Camera>();
    // Only bit 9 is set, so this camera sees the sheet and no other layer.
    camera.m_CullingMask = 1U << sheet.m_Layer;
    Scenes::FindComponent<gui::Menu>()->popupCamera = camera;
    app.RunFrames(2);
    // What is drawn last lies on top.
    EXPECT_EQ(app.Drawn().commands.back().texture, picture);
}

TEST_F(MenusTest, TheLevelsLieInTheMiddleOfTheClearingInAnyWindow) {
    Open("ScMenuLevel");
    for (const auto& [width, height] : {std::pair{1024, 768}, {1366, 768}, {1600, 720}, {768, 1024}}) {
        SCOPED_TRACE(width);
        app.Resize(width, height);
        app.RunFrames(2);
        const float top = app.Drawn().Pictures("Scenes/ScMenuLevel/Open").front().Bounds().y;
        // The open level is the first of the top row, and the last locked one ends the bottom row.
        const float bottom = app.Drawn().Pictures("Scenes/ScMenuLevel/Locked").back().Bounds().YMax();
        // As tools/art/places.py draws it.
        const Rect screen = Screen::PlaceInWindow();
        // The clearing reaches from 38 to 588 on a picture 768 high and scales with it: at a
        // height of 720 it runs from 35.6 to 551.3.
        const float roomAbove = top - screen.y - 38.0f / 768 * screen.height;
        const float roomBelow = screen.y + 588.0f / 768 * screen.height - bottom;
        EXPECT_NEAR(roomAbove, roomBelow, 6);
        EXPECT_GT(roomBelow, 25);
    }
}

TEST_F(MenusTest, TheMapShowsTheChaptersOfTheBundleThatTheChildPlays) {
    Open("ScMenuChap", [&] { app.Resolve<levels::ProgressionManager>().Progression().currentBundle = "AppStore"; });
    EXPECT_TRUE(app.Drawn().HasText("0/16"));
}

TEST_F(MenusTest, TheLevelsStayUnderTheFadeAndAnswerNoMore) {
    Open("ScMenuLevel");
    app.Tap(Tile(0));
    // Clears away the sounds of the first tap, so that whatever is heard below comes from the
    // later ones.
    app.TakeSounds();
    // This level is locked and would make its sound if the menu still listened.
    app.Tap(Tile(1));
    app.Tap(Where("Images/HUD/MenuBtnU"));
    EXPECT_THAT(app.TakeSounds(), ElementsAre());
    EXPECT_EQ(Count("Scenes/ScMenuLevel/Locked"), 16u);
    EXPECT_EQ(app.Drawn().commands.back().texture, Texture::Load("Images/Fx/black64"));

    ASSERT_TRUE(app.RunUntilScene("MathPlay"));
    app.RunFor(0.1f);
    EXPECT_EQ(Count("Scenes/ScMenuLevel/Locked"), 0u);
}

TEST_F(MenusTest, AGatedLevelOpensOnlyForEnoughStars) {
    for (const int stars : {1, 2}) {
        EditFirstChapter([](Json& levels) { levels[1]["config"]["NbrStarsRequired"] = 2; });
        Open("ScMenuLevel", [&] {
            Win("00", stars);
            // Opened in the progress, so only the missing stars can hold the level back.
            Chapter(0).GetOrCreateLevel("01").lockState = LockState::Opened;
        });
        EXPECT_EQ(Count("Images/Fx/rate_star"), 1u);
        app.Tap(Tile(1));
        app.RunFor(1);
        EXPECT_EQ(Count("Images/Fx/rate_star"), 0u);
        // With 1 star of 2 the play screen must stay away for the whole 8 seconds.
        EXPECT_EQ(app.RunUntilScene("MathPlay", 8), stars == 2);
        app.Restart();
    }
}

TEST_F(MenusTest, ABrokenLevelIsNamedAndTheOthersCanBePlayed) {
    // The third entry has the id "10", which the error has to name.
    EditFirstChapter([](Json& levels) { levels[2]["config"] = nullptr; });
    Open("ScMenuLevel");
    EXPECT_THAT(app.TakeErrors(), ElementsAre(HasSubstr("Chapter01/10")));
    app.Tap(Tile(0));
    EXPECT_TRUE(app.RunUntilScene("MathPlay"));
}

TEST_F(MenusTest, ABrokenChapterIsNamedAndLeavesAWayOn) {
    app.AddResource("LevelCV2/Chapter01.txt", "{");
    Open("ScMenuLevel", [&] { Chapter(0).lastLevelWon = true; });
    app.Tap({40, 40});
    ASSERT_TRUE(app.RunUntilScene("ScMenuChap"));
    app.RunFor(1);
    app.Tap(Where("ile1"));
    // Errors pile up until they are taken, so these two cover everything since the start.
    EXPECT_THAT(app.TakeErrors(), ElementsAre(HasSubstr("Chapter01"), HasSubstr("Chapter01")));
    // The right edge of the map, where the next island lies. The won last level of chapter 0 has
    // opened it.
    app.Tap({1000, 384});
    EXPECT_TRUE(app.RunUntilScene("ScMenuLevel"));
}

TEST_F(MenusTest, IslandsShowHowFarTheirCreaturesHaveGrown) {
    Open("ScMenuChap", [&] {
        Chapter(0).lastLevelWon = true;
        Chapter(1).GetOrCreateLevel("00").lockState = LockState::Won;
        Chapter(1).GetOrCreateLevel("20").lockState = LockState::Opened;
    });
    EXPECT_EQ(Count("SkelksDemi/L1_08"), 1u);
    app.Drag({900, 650}, {388, 650}, 1);
    // Stops the islands from sliding on after the drag. Held for half a second, it is too long to
    // count as a tap on one.
    app.Finger().Press({500, 650}).Wait(0.5f).Release();
    app.RunFinger();
    EXPECT_EQ(Count("SkelksDemi/L2_03"), 1u);

    app.TakeSounds();
    app.Tap({1000, 384});
    EXPECT_THAT(app.TakeSounds(), ElementsAre(kLockedSound));
    app.Tap(Where("ile2"));
    ASSERT_TRUE(app.RunUntilScene("ScMenuLevel"));
    EXPECT_EQ(app.Resolve<levels::ChapterManager>().currentChapterId, 1);

    app.RunFor(1);
    app.PressKey(Key::Escape);
    ASSERT_TRUE(app.RunUntilScene("ScMenuChap"));
    app.RunFor(1);
    // The map comes back with the chapter just visited in the middle.
    EXPECT_NEAR(Where("ile2").x, 512, 15);
}

TEST_F(MenusTest, IslandsFollowTheFingerSlideOnAndComeBackFromBeyondTheEnd) {
    Open("ScMenuChap");
    app.Press({400, 384});
    app.MoveTo({550, 384}, 0.3f);
    // The islands move as far as the finger, 550 - 400 = 150, even beyond the first one.
    EXPECT_NEAR(Where("ile1").x, 512 + 150, 15);
    app.Release();
    app.RunFor(10);
    EXPECT_NEAR(Where("ile1").x, 512, 20);

    app.Press({600, 384});
    app.MoveTo({500, 384}, 0.1f);
    app.Release();
    app.RunFor(0.2f);
    // The finger has gone 100 to the left, and the slide must have added more than another 100 by
    // now.
    EXPECT_LT(Where("ile1").x, 512 - 100 - 100);
    app.RunFor(20);
    // However long the slide, the last island does not leave the screen.
    EXPECT_GT(Where("ile10").x, 200);
    EXPECT_EQ(app.SceneName(), "ScMenuChap");
}

TEST_F(MenusTest, ALongPressOpensNoChapter) {
    Open("ScMenuChap");
    app.Finger().Press(Where("ile1")).Wait(0.3f).Release();
    EXPECT_FALSE(app.RunUntilScene("ScMenuLevel", 3));
}

}  // namespace
