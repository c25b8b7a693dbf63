/*
 * Checks the scenery around the board: backgrounds and their foregrounds, the cinema bars, spoken
 * text and the avatar. Tests start a level, let the bench run for a set time and compare the
 * pictures and texts of the last frame with expected places. Cinema and speech steps run as
 * actions of the level, and Serie chains a callback behind them to show when they end. While the
 * bars are up, input stays blocked and the deck hidden. The avatar is a single shared instance,
 * which each of its tests starts on a new table.
 */
#include <gtest/gtest.h>

#include "actions/Compose.h"
#include "board/animations/ActionBlockInput.h"
#include "board/animations/CinemaActions.h"
#include "board/support/Near.h"
#include "gui/app/ProfileContext.h"
#include "gui/text/TextManager.h"
#include "play/support/SceneryTable.h"

namespace test {
namespace {

using namespace board;
using actions::Make;
using engine::Rect;
using engine::Vector2;

LevelText Before(std::string background) {
    return {.equation = "x + a = b", .deck = "c", .adjust = [=](auto& level) { level.m_BackgroundImage = background; }};
}

// No bars on screen counts as height 0, so callers need not tell absent bars from closed ones.
float BarHeight(SceneryTable& table) {
    const auto bars = table.Drawn("white64");
    return bars.empty() ? 0 : bars.front().rect.height;
}

TEST(Decor, TheBackgroundIsTheLevelsOrElseTheChapters) {
    SceneryTable table{Before("Fond7b")};
    EXPECT_TRUE(table.Shows("Images/fond/Fond7b"));
    EXPECT_TRUE(table.Shows("Images/fond/Fond7Plan1"));

    // An empty name falls back to the chapter's own background, unlike the unknown name further
    // down, which changes nothing.
    table.Begin(Before(""));
    table.Bench().RunFrames();
    EXPECT_TRUE(table.Shows("Images/fond/Fond3b"));
    EXPECT_TRUE(table.Shows("Images/fond/Fond3Plan2"));

    table.Begin(Before("Nowhere"));
    table.Bench().RunFrames();
    EXPECT_TRUE(table.Shows("Images/fond/Fond3b")) << "a missing background leaves the last one";
}

TEST(Decor, APlaceWithoutForegroundsDoesNotKeepThoseOfTheLast) {
    SceneryTable table{Before("Fond7b")};
    table.Begin(Before("FondMaths"));
    table.Bench().RunFrames();
    EXPECT_FALSE(table.Shows("Images/fond/Fond7Plan1"));
    EXPECT_FALSE(table.Shows("Images/fond/Fond7Plan2"));
}

TEST(Decor, FollowsTheWindow) {
    SceneryTable table{Before("Fond7b")};
    table.Bench().Resize(1920, 1080);
    table.Bench().RunFrames(2);
    EXPECT_TRUE(IsNear(table.Drawn("Fond7b").at(0).Bounds(), Rect{0, 0, 1920, 1080}));
    // 1582.5 + 337.5 is 1920: the foreground keeps to the right edge and fills the new height.
    EXPECT_TRUE(IsNear(table.Drawn("Fond7Plan2").at(0).Bounds(), Rect{1582.5f, 0, 337.5f, 1080}));
    EXPECT_TRUE(IsNear(table.Drawn("SkelksDemi/L3_01").at(0).Center(), Vector2{1815.9f, 930.9f}, 0.1f));
}

TEST(Decor, NamesTheLevelBesideACreatureThatOnlyTheStoryHas) {
    SceneryTable table{Before("")};
    table.Begin(Before(""), 1);
    // The flag is static, so it is set for one frame only and put back before the checks, which
    // read the frame already drawn. Level index 1 is shown as 2 in the name.
    gui::ProfileContext::m_IsSideA = false;
    table.Bench().RunFrames();
    gui::ProfileContext::m_IsSideA = true;
    EXPECT_TRUE(table.Bench().Drawn().HasText("3-2"));
    for (const auto& command : table.Bench().Drawn().commands) {
        EXPECT_FALSE(command.texture && command.texture->Path().starts_with("SkelksDemi"));
    }
}

TEST(CinemaBars, TakeASecondEachWayAndBlockInputAllTheWhile) {
    SceneryTable table{Before(""), {.width = 1920, .height = 1080}};
    // RunUntil has to fail here: it would stop at the first moment when input is free or the deck
    // visible, so this covers the whole stretch and not just its end.
    const auto runBlocked = [&](float seconds) {
        EXPECT_FALSE(table.Bench().RunUntil(
            [&] { return ActionBlockInput::IsUnblockedInput() || table.Level().m_DeckIsVisible; }, seconds));
    };
    table.Actions().Add(Make<ActionCineStartAppear>());
    table.Bench().RunFrames();
    runBlocked(0.5f);
    // Half a second is half the way to the full height of 135, an eighth of the window's 1080.
    EXPECT_NEAR(BarHeight(table), 135 / 2.0f, 5);
    runBlocked(1);
    EXPECT_EQ(BarHeight(table), 135);
    EXPECT_EQ(table.Drawn("white64").at(1).rect.YMax(), 1080);

    bool hasEnded = false;
    // The callback runs once the bars' action has ended. It must still be waiting at 0.95 seconds
    // and be done by 1.1.
    table.Actions().Add(
        actions::Serie({Make<ActionCineStartDisappear>(true), actions::Call([&] { hasEnded = true; })}));
    runBlocked(0.95f);
    EXPECT_LT(BarHeight(table), 10);
    EXPECT_FALSE(hasEnded);

    table.Bench().RunFor(0.15f);
    EXPECT_TRUE(hasEnded);
    EXPECT_EQ(BarHeight(table), 0);
    EXPECT_TRUE(ActionBlockInput::IsUnblockedInput());
    EXPECT_TRUE(table.Level().m_DeckIsVisible);
}

TEST(CinemaBars, CanBeTakenAwayAtOnce) {
    SceneryTable table{Before("")};
    table.Decor().InitCine(true);
    table.Bench().RunFor(2);
    // EndCine has to clear the bars and free the input by the next frame, without the second that
    // the action takes.
    table.Decor().EndCine();
    table.Bench().RunFrames();
    EXPECT_EQ(BarHeight(table), 0);
    EXPECT_TRUE(ActionBlockInput::IsUnblockedInput());
}

TEST(Speech, StandsInTheSamePlaceOnAnyWindowAndGoesWhenItsTimeIsUp) {
    using enum ActionAvatarSpeak::Ends;
    for (const auto& [screen, ends] : {std::pair{BenchSettings{}, AtOnce}, std::pair{kWideScreen, WithText}}) {
        SceneryTable table{Before(""), screen};
        const Speech speech{.key = "Tuto2.TransformX", .duration = 2, .top = 400, .fontSize = 4, .border = 5};
        const std::string words = gui::TextManager::Instance().Get(speech.key);
        bool hasEnded = false;
        table.Decor().InitCine(true);
        table.Actions().Add(actions::Serie({Make<ActionAvatarSpeak>(speech, ends, ActionAvatarSpeak::Avatar::Hidden),
                                            actions::Call([&] { hasEnded = true; })}));
        table.FilmFor("Speech", 1.8f);

        const Rect text = table.Bench().Drawn().FindText(words).value().Bounds();
        EXPECT_NEAR(text.Center().x, screen.width / 2.0f, 1);
        EXPECT_NEAR(text.y, 400 * screen.width / 1024.0f, 2);
        // At 1.8 of the 2 seconds the text still stands either way. With AtOnce the action has
        // already let the series go on, while WithText holds it until the text leaves.
        EXPECT_EQ(hasEnded, ends == AtOnce);

        table.Bench().RunFor(0.3f);
        EXPECT_FALSE(table.Bench().Drawn().HasText(words));
        EXPECT_TRUE(hasEnded);
    }
}

TEST(Avatar, LeavesItsCornerForHalfASecondToSwallowAZero) {
    SceneryTable table{Before("")};
    MthDecorAvatar& avatar = MthDecorAvatar::GetInstance();
    avatar.Start();
    table.Bench().RunFor(0.9f);
    EXPECT_TRUE(table.Shows("Images/AvatarOrvel/avatar_Idle1"));
    table.Bench().RunFor(0.2f);
    EXPECT_TRUE(table.Shows("Images/AvatarOrvel/avatar_Idle2"));

    // The card is chosen before the state changes, because the Kill0 picture is drawn there and
    // not in the corner.
    avatar.SetPosOnCard(table.CardAt("a"));
    avatar.GoToState(AvatarState::Kill0);
    table.Bench().RunFor(0.45f);
    // 122 and 126 are half of the picture's 244 by 252, so it is centred on the card. A tenth of a
    // second later it is back at the bottom left, where 516 + 252 gives 768.
    EXPECT_TRUE(IsNear(table.Drawn("avatar_Kill0").at(0).rect.Position(), table.At("a") - Vector2{122, 126}));
    table.Bench().RunFor(0.1f);
    EXPECT_TRUE(IsNear(table.Drawn("avatar_Idle1").at(0).rect, Rect{0, 516, 244, 252}));
}

TEST(Avatar, LeavesTheCardMakersButtonFree) {
    SceneryTable table{{"a*b*x = c", "XDivX CreateCard"}};
    MthDecorAvatar::GetInstance().Start();
    table.Bench().RunFrames(2);
    // Neither picture fills its rectangle.
    const Rect button = table.Drawn("ToolCreateCardOff").at(0).rect.Grown(-5);
    EXPECT_FALSE(button.Overlaps(table.Drawn("avatar_Idle1").at(0).rect)) << button;
}

TEST(Avatar, ReachesNoHigherInAWideWindow) {
    for (const int width : {1024, 1366, 1840}) {
        SceneryTable table{{"x/(a + b) = c", "XDivX CreateCard"}, {.width = width, .height = 768}};
        MthDecorAvatar::GetInstance().Start();
        table.Bench().RunFrames(2);
        // Scaled by the width, the picture would be about 453 high at 1840 and begin near 315. Its
        // top must stay at 516, so its size follows the height, which is 768 in all three windows.
        EXPECT_NEAR(table.Bench().Drawn().Pictures("avatar_Idle1").at(0).rect.y, 516, 1) << width;
    }
}

}  // namespace
}  // namespace test
