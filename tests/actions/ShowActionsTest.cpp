/*
 * Checks actions that draw over time: pictures, texts and cinema bars. Each test adds an action to
 * the stage's manager, runs some frames and compares the draw list of the moment; the stage is
 * idle again once the action has ended. Positions are given for a screen of 1024 by 768 and are
 * scaled to the window when drawn. The key frames behind the movement are also sampled directly,
 * without a stage.
 */
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "actions/ActionFakeCinemaScreen.h"
#include "actions/ActionShowText.h"
#include "actions/ActionShowTexture.h"
#include "actions/Compose.h"
#include "actions/support/ActionStage.h"
#include "engine/graphics/DrawList.h"

namespace actions {
namespace {

using namespace engine;
using FontType = ActionShowText::FontType;

// Made once and shared, because the draw list is searched by the texture's pointer.
const Texture* Picture() {
    static const Texture* picture = Texture::FromBytes(
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20"><rect width="40" height="20"/></svg>)",
        "picture");
    return picture;
}

PosTarget At(float x, float time) {
    return {.m_P = {x, 0}, .m_Time = time};
}

// Times are moments, not durations. In the first case 2 lies halfway between 1 and 3, so x is
// halfway between 10 and 30. Outside the frames the nearest one holds, two frames at the same time
// give the later, and a last frame dated before its predecessor is passed over.
TEST(KeyFramesTest, BlendBetweenTheTwoAroundTheMoment) {
    const struct {
        const char* what;
        std::vector<PosTarget> frames;
        float time;
        float x;
    } cases[] = {
        {"second stretch", {At(0, 0), At(10, 1), At(30, 3)}, 2, 20},
        {"after the end", {At(0, 0), At(10, 1)}, 5, 10},
        {"before a late first frame", {At(4, 1), At(10, 2)}, 0, 4},
        {"one frame", {At(7, 0)}, 1, 7},
        {"equal times", {At(0, 0), At(10, 0)}, 0, 10},
        {"last frame dated too early", {At(0, 0), At(10, 2), At(50, 1)}, 3, 10},
        {"endless", {At(5, 0), At(5, kForever)}, 100, 5},
    };
    for (const auto& c : cases) EXPECT_FLOAT_EQ(SampleKeyFrames(c.frames, c.time).m_P.x, c.x) << c.what;
}

TEST(ShowTextureTest, MovesGrowsAndFadesOnAWindowOfAnySize) {
    // The window is twice as large in each direction, so all drawn positions and sizes are
    // doubled.
    test::ActionStage stage({.width = 2048, .height = 1536});
    const auto show = Make<ActionShowTexture>(Rect{0, 0, 40, 20}, Rect{100, 50, 120, 60}, Picture(), 1, Color{1, 0, 0});
    show->SetAlphaValues(1, 0);
    stage.manager.Add(show);
    // Thirty frames are half of the one second. The position is then (50, 25) and the size 80 by
    // 40, which doubled gives (100, 50) and 160 by 80; the alpha from 1 to 0 is at 0.5.
    stage.RunFrames(30);
    const DrawCommand drawn = stage.Drawn().Pictures(Picture()).at(0);
    EXPECT_NEAR(Distance(drawn.rect.Position(), {100, 50}), 0, 0.1f);
    EXPECT_NEAR(Distance(drawn.rect.Size(), {160, 80}), 0, 0.1f);
    EXPECT_NEAR(drawn.color.a, 0.5f, 0.01f);
    EXPECT_EQ(drawn.color.g, 0);
    // One frame more than the second has left, so the action is over.
    stage.RunFrames(31);
    EXPECT_TRUE(stage.IsIdle());
}

TEST(ShowTextureTest, TurnsAboutItsCentre) {
    test::ActionStage stage;
    const auto show = Make<ActionShowTexture>(Vector2{}, Vector2{1, 1}, Picture(), 1);
    // A single key frame replaces the path, so position and angle are the same at every moment.
    show->m_LPosTarget = {{.m_P = {300, 200}, .m_RotAngle = 90, .m_RotOnCenter = true}};
    show->m_DoPosCenteredZoom = true;
    stage.manager.Add(show);
    stage.RunFrames();
    const DrawCommand drawn = stage.Drawn().Pictures(Picture()).at(0);
    EXPECT_NEAR(drawn.Angle(), 90, 0.01f);
    EXPECT_NEAR(Distance(drawn.Center(), {300, 200}), 0, 0.01f);
}

TEST(ShowTextureTest, AFadeInDoesNotFlashWhenItsTurnComesInASeries) {
    test::ActionStage stage;
    // The wait of no length makes the picture second in the series, so it starts through the
    // series and not through the manager.
    stage.manager.Add(Serie({Wait(0), Make<ActionShowTexture>(Vector2{}, Vector2{1, 1}, 0, 1, Picture(), 1)}));
    ASSERT_TRUE(stage.RunUntil([&] { return stage.Drawn().HasPicture("picture"); }));
    // This is the first frame with the picture in it. An alpha near 1 here would be seen as a
    // flash before the fade.
    EXPECT_LT(stage.Drawn().Pictures(Picture()).at(0).color.a, 0.1f);
}

TEST(ShowTextureTest, PingPongGoesOnUntilItIsEnded) {
    test::ActionStage stage;
    const auto show =
        Make<ActionShowTexture>(Vector2{0, 0}, Vector2{100, 0}, Vector2{1, 1}, Picture(), 1, Travel::PingPong);
    stage.manager.Add(show);
    // One way takes 1 second, and the samples are 0.75 apart: at 0.75 it is at 75, at 1.5 on the
    // way back at 50, at 2.25 out again at 25, and at 3 at the far end.
    for (const float x : {75, 50, 25, 100}) {
        stage.RunFor(0.75f);
        EXPECT_NEAR(show->m_Pos.x, x, 6);
    }
    // It has no end of its own, so it must be ended from outside; one more frame then clears it
    // away.
    show->EndAction();
    stage.RunFrames();
    EXPECT_TRUE(stage.IsIdle());
}

TEST(ShowTextureTest, WithoutAPictureItEndsAtOnce) {
    test::ActionStage stage;
    stage.manager.Add(Make<ActionShowTexture>(Rect{0, 0, 10, 10}, nullptr, 5));
    // Here the mask is present and the picture is not, and that too ends the action despite its 5
    // seconds.
    stage.manager.Add(Make<ActionShowTextureFuzzy>(Rect{0, 0, 10, 10}, nullptr, Picture(), 5));
    stage.RunFrames();
    EXPECT_TRUE(stage.IsIdle());
}

TEST(ShowTextureTest, AFuzzyPictureIsDrawnThroughItsMaskAndSpot) {
    test::ActionStage stage;
    const auto show = Make<ActionShowTextureFuzzy>(Rect{0, 0, 80, 40}, Picture(), Texture::White(), 1);
    show->SetClearSpot({0.1f, 0.2f}, {0.3f, 0.4f});
    stage.manager.Add(show);
    stage.RunFrames();
    const DrawCommand drawn = stage.Drawn().Pictures(Picture()).at(0);
    EXPECT_EQ(drawn.maskTexture, Texture::White());
    EXPECT_EQ(drawn.clearSpot, (ClearSpot{{0.1f, 0.2f}, {0.3f, 0.4f}}));
}

TEST(ShowTextTest, RevealsCharactersNotBytesFromEitherEnd) {
    test::ActionStage stage;
    for (const bool leftToRight : {true, false}) {
        const auto show = Make<ActionShowText>(Vector2{10, 10}, FontType::Tuto, 2, "éèàçôùabcîëü", 1);
        // With this off, the string given is itself what is drawn.
        show->m_UseTextMgr = false;
        show->m_DisplayLeftToRight = leftToRight;
        stage.manager.Add(show);
    }
    stage.RunFrames(7);
    // The accented letters take two bytes each in UTF-8, so cutting by bytes could split one. From
    // the left the first three are shown, from the right the last four.
    EXPECT_EQ(stage.Drawn().Texts(), (std::vector<std::string>{"éèà", "cîëü"}));
    stage.RunFor(0.4f);
    // After 31 frames both texts are whole, well before their second is over, so the rest of the
    // time is for reading.
    EXPECT_EQ(stage.Drawn().Texts(), std::vector<std::string>(2, "éèàçôùabcîëü"));
    stage.RunFor(0.6f);
    EXPECT_TRUE(stage.Drawn().Texts().empty());
    EXPECT_TRUE(stage.IsIdle());
}

TEST(ShowTextTest, ATextInARectangleIsWholeAndCentredFromTheStart) {
    test::ActionStage stage;
    const Rect rect{100, 100, 400, 200};
    // Letter by letter is asked for, yet in a rectangle the whole text is there from the first
    // frame, centred.
    const auto show = Make<ActionShowText>(rect, FontType::Title, 3, "Well done", 1, kNoTint, Reveal::LetterByLetter);
    show->m_UseTextMgr = false;
    stage.manager.Add(show);
    stage.RunFrames();
    const auto drawn = stage.Drawn().FindText("Well done");
    ASSERT_TRUE(drawn);
    EXPECT_NEAR(Distance(drawn->Center(), rect.Center()), 0, 3);
}

TEST(CinemaBarsTest, StayUntilTheyAreSentAway) {
    test::ActionStage stage;
    const auto bars = Make<ActionFakeCinemaScreen>();
    stage.manager.Add(bars);
    stage.RunFor(3);
    // The lower bar is 96 high and ends at 768, the bottom of the screen. It is still there after
    // 3 seconds, because nothing but StartDisappearing sends it away.
    EXPECT_EQ(stage.Drawn().commands.at(1).rect, (Rect{0, 672, 1024, 96}));
    bars->StartDisappearing();
    stage.RunFrames(30);
    // Half of the second that they take to go has passed, so half of the 96 is left.
    EXPECT_NEAR(stage.Drawn().commands.at(0).rect.height, 48, 0.1f);
    stage.RunFrames(32);
    EXPECT_TRUE(stage.IsIdle());
}

}  // namespace
}  // namespace actions
