/*
 * Feeds presses, moves and releases to the gesture recogniser and checks which clicks, double
 * clicks and drags come out, then turns to swipes and scrolling. Table does the listening: its
 * update hook steps the recogniser once a frame and notes an emitted gesture as a word, with the
 * position for clicks and drag ends. Tests either let the bench play a finger or post single
 * events through Table::Finger, one to a frame. The Gestures tests repeat with mouse and finger at
 * three frame rates, since the outcome must not depend on either.
 */
#include <gmock/gmock.h>

#include "engine/core/Strings.h"
#include "engine/core/Time.h"
#include "engine/support/TestBench.h"
#include "gui/debug/DebugManager.h"
#include "gui/input/MouseController.h"
#include "gui/input/MouseFinger.h"
#include "gui/input/MouseFingerAdv.h"
#include "gui/input/SliderUtility.h"

namespace gui {
namespace {

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;
using Action = PointerEvent::Action;

// Listens to the recogniser as the play screen does.
class Table {
public:
    explicit Table(test::BenchSettings settings) : bench(settings) {
        // Sets the drag threshold to 12 units, on which the distances in the tests below rely.
        recogniser.AdaptToScreen(AppStatusManager::Screen::Large);
        MouseFingerAdv::SetLEventRect(std::array{Rect{100, 100, 600, 400}});
        bench.AddHooks({.update = [this] {
            recogniser.Update();
            // Takes the flag back while reading it, so that a gesture is heard once and not again
            // in the next frame.
            if (std::exchange(recogniser.m_DoEmit, false)) Hear(recogniser.CurrentEvt());
        }});
        bench.RunFrames();
    }

    // The gestures since the last call; a row of moves counts as one.
    std::vector<std::string> Heard() {
        // A click is held back for 0.15 seconds in case a second press follows, so it has to be
        // given time to arrive.
        bench.RunFor(0.5f);
        return std::exchange(m_Heard, {});
    }

    void Finger(int number, Action action, Vector2 at) {
        Input::Post(PointerEvent{action, at, number});
        bench.RunFrames();
    }

    test::TestBench bench;
    MouseController recogniser;
    float lastHeardAt = 0;
    int moves = 0;

private:
    void Hear(const MouseController::Evt& evt) {
        lastHeardAt = Time::Now();
        std::string gesture = ToString(evt.m_Type);
        if (evt.m_Type == MouseController::Type::DragMove) {
            ++moves;
        } else if (evt.m_Type != MouseController::Type::DragStart) {
            gesture += fmt::format(" {:.0f} {:.0f}", evt.m_Pos.x, evt.m_Pos.y);
        }
        // How many moves a drag has depends on the frame rate. Only the first of a row is noted,
        // while the counter above still counts them all.
        if (gesture != "DragMove" || m_Heard.empty() || m_Heard.back() != gesture) m_Heard.push_back(gesture);
    }

    std::vector<std::string> m_Heard;
};

class Gestures : public testing::TestWithParam<std::tuple<PointerKind, int>> {
protected:
    // Stands before the table, which is built with it.
    const int rate = std::get<int>(GetParam());
    Table table{{.framesPerSecond = rate, .pointer = std::get<PointerKind>(GetParam())}};
    test::TestBench& bench = table.bench;
};

INSTANTIATE_TEST_SUITE_P(AtAnyFrameRate, Gestures,
                         testing::Combine(testing::Values(PointerKind::Mouse, PointerKind::Touch),
                                          testing::Values(30, 60, 144)));

TEST_P(Gestures, TheSameFingerMakesTheSameGestures) {
    bench.Finger().Tap({200, 200}).Wait(0.6f);
    // A gap of 0.07 seconds is within the 0.15 that a click waits, so the two taps become one
    // double click. The gap of 0.22 further down is beyond it and leaves two clicks.
    bench.Finger().Tap({300, 200}).Wait(0.07f).Tap({300, 200}).Wait(0.6f);
    bench.Finger().Drag({200, 300}, {600, 350}).Wait(0.6f);
    // A long press that does not move is still a click.
    bench.Finger().Press({400, 400}).Wait(2).Release().Wait(0.6f);
    bench.Finger().Tap({500, 200}).Wait(0.22f).Tap({500, 200});
    bench.RunFinger();
    EXPECT_THAT(table.Heard(), ElementsAre("Clic 200 200", "DoubleClic 300 200", "DragStart", "DragMove",
                                           "DragEnd 600 350", "Clic 400 400", "Clic 500 200", "Clic 500 200"));
}

TEST(DragThreshold, IsWiderWhereAFingerCoversMoreOfTheScreen) {
    const test::TestBench bench;
    MouseController recogniser;
    // Nothing was pressed, so the movement is measured from the origin and x is the distance
    // itself.
    const auto isDrag = [&](float distance) { return recogniser.HasMovedEnough({.m_MousePos = {distance, 0}}); };
    EXPECT_FALSE(isDrag(36)) << "before it knows the screen";
    EXPECT_TRUE(isDrag(36.1f));
    for (const auto& [screen, threshold] : {std::pair{AppStatusManager::Screen::Large, 12.0f},
                                            {AppStatusManager::Screen::Small, 32.0f},
                                            {AppStatusManager::Screen::Max, 32.0f}}) {
        recogniser.AdaptToScreen(screen);
        // The threshold itself is not yet a drag; only more than it is.
        EXPECT_FALSE(isDrag(threshold));
        EXPECT_TRUE(isDrag(threshold + 0.1f));
    }
}

TEST_P(Gestures, AClickWaitsForASecondPress) {
    bench.Tap({200, 200});
    const float releasedAt = Time::Now();
    EXPECT_THAT(table.Heard(), ElementsAre("Clic 200 200"));
    EXPECT_GE(table.lastHeardAt - releasedAt, 0.15f);
    // The click may come one frame late, because it is noticed only in an update: at 30 frames a
    // second that allows 0.151 + 0.033 seconds. The extra thousandth is for rounding.
    EXPECT_LE(table.lastHeardAt - releasedAt, 0.151f + 1.0f / static_cast<float>(rate));
}

TEST_P(Gestures, ARestingDragMovesInEveryFrameButTheLast) {
    bench.Press({200, 200});
    bench.MoveTo({300, 200});
    // Forgets what the way here brought. From now on the finger rests, and each frame still gives
    // a move until the release gives the end instead.
    table.moves = 0;
    bench.RunFrames(10);
    bench.Release();
    EXPECT_EQ(table.moves, 10);
}

TEST_P(Gestures, ADragThatWasReleasedUnderAPopupEndsAfterIt) {
    bench.Press({200, 200});
    bench.MoveTo({300, 200});
    // The release falls into the time when input is blocked. The drag is neither ended nor
    // forgotten then, and its end is heard once the block is lifted.
    MouseController::m_InputBlocked = true;
    bench.Release();
    EXPECT_THAT(table.Heard(), ElementsAre("DragStart", "DragMove"));
    MouseController::m_InputBlocked = false;
    EXPECT_THAT(table.Heard(), ElementsAre(testing::StartsWith("DragEnd")));
}

TEST(Gesture, TheDragThresholdIsTwelveUnitsAndFollowsTheWindow) {
    Table table({});
    table.bench.Resize(2048, 1536);
    // The window has twice the size, so 24 pixels are 12 units and still a click, at 424 / 2 =
    // 212. The 26 pixels below are 13 units and a drag.
    table.bench.Drag({400, 400}, {424, 400});
    EXPECT_THAT(table.Heard(), ElementsAre("Clic 212 200"));
    table.bench.Drag({400, 400}, {426, 400});
    EXPECT_THAT(table.Heard(), testing::Contains("DragEnd 213 200"));
}

TEST(Gesture, AFlickWithinOneFrameIsOnlyAnEnd) {
    Table table({.pointer = PointerKind::Touch});
    table.Finger(1, Action::Press, {200, 200});
    // The finger is 100 units away when next seen, and already up, so there is no frame left for a
    // start or a move.
    table.Finger(1, Action::Release, {300, 200});
    EXPECT_THAT(table.Heard(), ElementsAre("DragEnd 300 200"));
}

TEST(Gesture, NeitherARestingPalmNorASecondFingerDisturbsADrag) {
    Table table({.pointer = PointerKind::Touch});
    // The rectangle ends at x = 700 and y = 500. A finger that lands outside it stays ignored,
    // even after it has moved inside.
    table.Finger(1, Action::Press, {900, 700});
    table.Finger(1, Action::Move, {400, 400});
    EXPECT_THAT(table.Heard(), IsEmpty());

    // Just outside the rectangle, within the quarter of a card that it is granted.
    table.Finger(2, Action::Press, {83, 200});
    table.Finger(2, Action::Move, {300, 200});
    table.Finger(3, Action::Press, {500, 300});
    // The third finger still reaches those who ask for a press in a rectangle, though the
    // recogniser keeps to the second one.
    EXPECT_TRUE(MouseFinger::TestButtonDown(Rect{490, 290, 20, 20}));
    table.Finger(3, Action::Release, {500, 300});
    // Lifting the other two fingers does not end the drag. That takes the finger that began it.
    table.Finger(1, Action::Release, {400, 400});
    table.Finger(2, Action::Release, {320, 220});
    EXPECT_THAT(table.Heard(), ElementsAre("DragStart", "DragMove", "DragEnd 320 220"));
}

TEST(Gesture, AClickStaysWhereItWasMadeWhenTheOtherHandLandsRightAfterIt) {
    Table table({.pointer = PointerKind::Touch});
    table.Finger(1, Action::Press, {200, 200});
    table.Finger(1, Action::Release, {200, 200});
    // Lands while the first click is still waiting, but too far off to make it a double click. The
    // click keeps its own position and does not take the new finger's.
    table.Finger(2, Action::Press, {600, 400});
    EXPECT_THAT(table.Heard(), ElementsAre("Clic 200 200"));
}

TEST(Gesture, TheDebugOverlayHearsOneTouchCountAFrameAndNoneFromAMouse) {
    for (const PointerKind pointer : {PointerKind::Mouse, PointerKind::Touch}) {
        Table table({.pointer = pointer});
        DebugManager::m_ShowDebug = DebugManager::ShowDebugStatus::All;
        table.bench.AddHooks({.onGUI = [] { DebugManager().OnGUI(); }});
        table.Finger(1, Action::Press, {200, 200});
        std::vector<std::string> counts = table.bench.Drawn().Texts();
        std::erase_if(counts, [](const std::string& text) { return !text.starts_with("TouchCounts"); });
        // The texts are joined with nothing between them, so a count drawn twice in one frame
        // would show up doubled and fail.
        EXPECT_EQ(Join(counts, ""), pointer == PointerKind::Touch ? "TouchCounts= 0 1" : "");
    }
}

TEST(Gesture, ASwipeIsShortAndQuickAndHasADirection) {
    using Direction = MouseController::SwipeDirection;
    const test::TestBench bench;
    const struct {
        Vector2 movement;
        float seconds;
        bool isSwipe;
        Direction direction;
    } cases[] = {
        {{100, 60}, 0.5f, true, Direction::Right},     {{-144, 0}, 1, true, Direction::Left},
        {{60, -100}, 0.1f, true, Direction::Up},       {{0, 150}, 0.5f, false, Direction::Down},
        {{50, 50}, 1.2f, false, Direction::DownRight}, {{-60, 50}, 0.1f, true, Direction::DownLeft},
        {{50, -60}, 0.1f, true, Direction::UpRight},   {{-50, -50}, 0.1f, true, Direction::UpLeft},
        {{0, 0}, 0.1f, true, Direction::Left},
    };
    for (const auto& [movement, seconds, isSwipe, direction] : cases) {
        MouseController::Evt evt;
        // The event began at the origin, so its position is the movement. As y grows downwards,
        // (60, -100) is up. A side of 60 to 100 still counts as straight, while 50 to 60 is a
        // diagonal.
        evt.m_Pos = movement;
        // Dated back, because the duration is measured up to now.
        evt.m_Time = Time::Now() - seconds;
        // Must come before the direction is read, since this call is what sets it, even for a
        // movement that is too long or too slow to be a swipe.
        EXPECT_EQ(MouseController::HasSwipeTiming(evt), isSwipe) << movement;
        EXPECT_EQ(MouseController::m_SwipeDirection, direction) << movement;
    }
}

TEST(Scrolling, TheSlideFingerReportsHowFarItMovedDown) {
    Table table({.pointer = PointerKind::Touch});
    table.bench.AddHooks({.update = MouseFingerAdv::UpdateToucheSlide});
    table.Finger(1, Action::Press, {900, 100});
    table.Finger(2, Action::Press, {100, 100});
    table.Finger(1, Action::Move, {900, 130});
    // The slide follows the finger that came first, from 100 to 130. The second one does not take
    // over, not even after the first is lifted.
    EXPECT_EQ(MouseFingerAdv::getSlideValue(), 30);
    table.Finger(1, Action::Release, {900, 130});
    EXPECT_EQ(MouseFingerAdv::m_SlideID, MouseFingerAdv::kNoFinger);
}

TEST(Scrolling, AFlingHasTheSpeedOfItsLastMoments) {
    test::TestBench bench({.framesPerSecond = 144});
    SliderUtility slider;
    slider.SetStartingSlidePos(0);
    EXPECT_EQ(slider.ComputeSpeed(), 0);

    // Rests for a second and then moves at 600 units a second. The speed is told per sixtieth of a
    // second, 600 / 60 = 10, although the bench runs at 144 frames. An average over the whole time
    // would be far lower.
    bench.AddHooks({.update = [&] { slider.AddSlidePos(std::max(0.0f, Time::Now() - 1) * 600); }});
    bench.RunFor(1.2f);
    EXPECT_NEAR(slider.ComputeSpeed(), 10, 0.01f);
}

}  // namespace
}  // namespace gui
