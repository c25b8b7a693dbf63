/*
 * Posts raw pointer and key events, or lets a scripted finger make them, then runs frames and
 * reads what Input shows to the game. Posted events wait until a frame takes them in, and some are
 * held back for a later frame so that nothing gets lost. Posted positions count y from the top,
 * while Input counts from the bottom: 68 becomes 700 on a screen 768 high.
 */
#include <gmock/gmock.h>

#include "engine/core/Errors.h"
#include "engine/support/TestBench.h"

namespace {

using namespace engine;
using enum PointerEvent::Action;
using testing::ElementsAre;

// Keeps the order in which Touches lists them, which the tests compare as well.
std::vector<int> FingerIds() {
    std::vector<int> ids;
    std::ranges::transform(Input::Touches(), std::back_inserter(ids), &Touch::fingerId);
    return ids;
}

TEST(Input, APressShorterThanAFrameIsSeenWhereItBeganAndWhereItEnded) {
    test::TestBench bench;
    Input::Post(PointerEvent{Press, {100, 68}});
    Input::Post(PointerEvent{Move, {150, 68}});
    Input::Post(PointerEvent{Release, {200, 68}});

    // All three events are waiting, but the first frame stops after the press: the position is
    // still where it began, and even the move is left for the next frame.
    bench.RunFrames();
    EXPECT_TRUE(Input::MouseButtonDown() && Input::MouseButton() && !Input::MouseButtonUp());
    EXPECT_EQ(Input::MousePosition(), (Vector2{100, 700}));
    EXPECT_TRUE(Input::Touches().empty());

    bench.RunFrames();
    EXPECT_TRUE(!Input::MouseButtonDown() && !Input::MouseButton() && Input::MouseButtonUp());
    EXPECT_EQ(Input::MousePosition(), (Vector2{200, 700}));

    bench.RunFrames();
    EXPECT_FALSE(Input::MouseButtonUp());
}

TEST(Input, FingerNumbersAreSmallAndReusedOnceTheirTouchIsNoLongerListed) {
    test::TestBench bench({.pointer = PointerKind::Touch});
    Input::Post(PointerEvent{Press, {10, 10}, 700});
    Input::Post(PointerEvent{Press, {500, 10}, 701});
    bench.RunFrames();
    // A finger that has been lifted stays listed for one frame as Ended and keeps its number 0
    // until then. The other moves from y 10 to 30, which is downwards and so a delta of -20.
    Input::Post(PointerEvent{Release, {10, 10}, 700});
    Input::Post(PointerEvent{Move, {500, 30}, 701});
    bench.RunFrames();
    ASSERT_THAT(FingerIds(), ElementsAre(0, 1));
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Ended);
    EXPECT_EQ(Input::Touches()[1].deltaPosition, (Vector2{0, -20}));

    Input::Post(PointerEvent{Press, {900, 10}, 702});
    bench.RunFrames();
    // The new finger takes over the free number 0 but is listed after the older one. Since a
    // finger was already down, its press is no new mouse press.
    ASSERT_THAT(FingerIds(), ElementsAre(1, 0));
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Stationary);
    EXPECT_FALSE(Input::MouseButtonDown());
}

TEST(Input, OnlyQuickTapsInOnePlaceCountUp) {
    const struct {
        float pause;
        Vector2 second;
        // A second tap 5 away after 0.1 seconds counts as 2; one after 0.6 seconds, or 300 away,
        // starts again at 1.
        int count;
    } cases[] = {{0.1f, {105, 100}, 2}, {0.6f, {100, 100}, 1}, {0.1f, {400, 100}, 1}};
    for (const auto& [pause, second, count] : cases) {
        test::TestBench bench({.pointer = PointerKind::Touch});
        bench.Tap({100, 100});
        bench.RunFor(pause);
        bench.Press(second);
        EXPECT_EQ(Input::Touches().front().tapCount, count) << pause << ' ' << second;
    }
}

TEST(Input, AHeldKeyRepeatsForTypingButGoesDownOnce) {
    test::TestBench bench;
    int downs = 0;
    int typed = 0;
    int ups = 0;
    bench.AddHooks({.update = [&] {
        downs += Input::KeyDown(Key::Backspace);
        typed += Input::KeyTyped(Key::Backspace);
        ups += Input::KeyUp(Key::Backspace);
    }});
    using Action = KeyEvent::Action;
    // All four are posted before the first frame. The press counts as typed too, so with two
    // repeats that makes three.
    for (const Action action : {Action::Press, Action::Repeat, Action::Repeat, Action::Release}) {
        Input::Post(KeyEvent{action, Key::Backspace});
    }
    bench.RunFrames(5);
    EXPECT_EQ(std::tuple(downs, typed, ups), std::tuple(1, 3, 1));
    EXPECT_FALSE(Input::AnyKey());
}

TEST(ScriptedFinger, DrawsTheSamePathAtAnyFrameRate) {
    for (const int rate : {30, 60, 144}) {
        test::TestBench bench({.framesPerSecond = rate});
        bench.Finger() = ScriptedFinger::Parse("wait 0.5; drag 100 68 300 68 1");
        bench.RunFor(1);
        bench.RunFrames();
        // After one second half of the drag is done: 100 + 200 * 0.5 = 200. Even at 144 frames per
        // second the finger moves about 1.4 per frame, so being one frame off would show.
        EXPECT_NEAR(Input::MousePosition().x, 200, 0.1) << rate;
        bench.RunFinger();
        EXPECT_TRUE(Input::MouseButtonUp());
        EXPECT_EQ(Input::MousePosition(), (Vector2{300, 700}));
    }
}

TEST(ScriptedFinger, RefusesWhatItCannotRead) {
    for (const char* script : {"poke 1 2", "tap", "tap 1 two", "see", "wait inf", "key hyper", "shot"}) {
        EXPECT_THROW(ScriptedFinger::Parse(script), FormatError) << script;
    }
}

// Else the second step would be lost without a word.
TEST(ScriptedFinger, NamesAStepThatRunsIntoTheNext) {
    // Each step is valid before a semicolon. Without one, the message has to quote the whole run,
    // such as "key l quit", and not the step before it.
    for (const std::string step : {"wait 6", "drag 1 2 3 4 0.5", "press 1 2", "move 1 2 0.5", "release", "key l",
                                   "reach Intro 20", "away 1", "minimise 1", "resize 640 480", "shot a.png", "quit"}) {
        EXPECT_NO_THROW(ScriptedFinger::Parse(step + "; quit")) << step;
        EXPECT_THAT([&] { ScriptedFinger::Parse("wait 1; " + step + " quit"); },
                    testing::ThrowsMessage<FormatError>(testing::HasSubstr('"' + step + " quit\"")));
    }
}

}  // namespace
