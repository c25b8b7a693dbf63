// How the hub's screens start and end, and what covers the way between them.

#include <gmock/gmock.h>

#include "engine/canvas/Canvas.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/tasks/Waits.h"
#include "hub/core/SceneTransitioner.h"
#include "hub/core/ScreenController.h"
#include "hub/core/ScreenOrientationUtility.h"
#include "hub/core/UICompatibilityManager.h"
#include "hub/dialogs/InternetGate.h"
#include "hub/support/HubBench.h"

namespace {

using namespace engine;
using namespace hub;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// Carries a number so that a test can tell which of several completions has arrived.
struct Answer : ScreenCompletionDefault {
    explicit Answer(int given) : number(given) {}
    int number;
};

// Counts how often it was really launched. The using declaration is needed because the override
// below would otherwise hide the base's other Launch(), which the tests call with the manager.
struct Screen42 : ScreenController {
    using ScreenController::Launch;
    void Launch(const ScreenLaunchDataPtr&) override { ++launches; }

    int launches = 0;
};

class ScreensTest : public testing::Test {
protected:
    // Gives each component an object of its own, so hiding one view does not touch the screen or
    // the other view.
    template <class T>
    T& Add() {
        return SceneObject::Create("Object").AddComponent<T>();
    }

    test::HubBench bench;
};

TEST_F(ScreensTest, AScreenStartsWhenSomebodyListensAndAnswersOnce) {
    auto& screen = Add<Screen42>();
    screen.screen = Add<framework::View>();
    screen.spinnerView = Add<framework::View>();
    // Both start hidden, so that what is visible later was shown by the screen itself.
    screen.screen->SetVisible(false);
    screen.spinnerView->SetVisible(false);
    // Launch() just describes the start. The two frames that follow prove that nothing runs until
    // somebody subscribes.
    const auto completions = screen.Launch(bench.Manager(), nullptr);
    bench.RunFrames(2);
    EXPECT_EQ(screen.launches, 0);

    std::vector<int> heard;
    // The -1 marks the end of the stream. One list then shows both that the answer came and that
    // the end came after it.
    const Subscription listening = completions.Subscribe(
        [&](const ScreenCompletionPtr& answer) { heard.push_back(dynamic_cast<const Answer&>(*answer).number); }, {},
        [&] { heard.push_back(-1); });
    // Subscribing shows the spinner at once, but the launch itself waits for a later frame.
    EXPECT_EQ(screen.launches, 0);
    EXPECT_TRUE(screen.spinnerView->Visible());
    bench.RunFrames(2);
    EXPECT_EQ(screen.launches, 1);
    EXPECT_TRUE(screen.screen->Visible());

    screen.Complete(std::make_shared<Answer>(7));
    // The first answer has ended the stream, so the 8 is dropped without an error.
    screen.Complete(std::make_shared<Answer>(8));
    EXPECT_THAT(heard, ElementsAre(7, -1));
    EXPECT_FALSE(screen.screen->Visible());
    EXPECT_FALSE(screen.spinnerView->Object().IsActiveSelf());
}

TEST_F(ScreensTest, AScreenThatNobodyWaitsForAnyMoreDoesNotStart) {
    auto& screen = Add<Screen42>();
    // The subscription is cancelled after 0.4 of the 0.5 seconds. The check comes at 0.8, when a
    // start that was still pending would have happened.
    screen.delay = 0.5f;
    Subscription listening = screen.Launch(bench.Manager(), nullptr).Subscribe({});
    bench.RunFor(0.4f);
    listening.Cancel();
    bench.RunFor(0.4f);
    EXPECT_EQ(screen.launches, 0);
}

TEST_F(ScreensTest, AScreenThatFailsIsLoggedAndFailsItsStream) {
    auto& screen = Add<Screen42>();
    // First() subscribes and turns the stream into a task, so the failure has a listener that
    // keeps it until Result() is asked.
    const Task<ScreenCompletionPtr> answer = screen.Launch(bench.Manager(), nullptr).First();
    screen.Error(AsExceptionPtr(IOError("broken")));
    bench.RunFrames();
    EXPECT_THROW(answer.Result(), IOError);
    // The failure goes both ways: to whoever waits for the answer and, once, to the log.
    EXPECT_THAT(bench.TakeErrors(), SizeIs(1));
}

// --- Between the scenes

const SceneEntry first{"First", [](Scene&) {}};
// These scenes are empty and stand at namespace level, so every test below can load them by name.
const SceneEntry second{"Second", [](Scene&) {}};

Task<> LoadSecond(CancellationToken, framework::Progress) {
    co_await Scenes::LoadAsync("Second");
}

// Waits a frame before it throws, so the failure falls into a transition that is under way and not
// into the call that starts it.
Task<> FailToLoad(CancellationToken, framework::Progress) {
    co_await NextFrame();
    throw IOError("broken");
}

// The scenes of these tests draw nothing, so whatever is hit near the corner is the transition's
// cover.
bool IsCovered() {
    return Canvas::HitTest({10, 10}) != nullptr;
}

TEST_F(ScreensTest, ATransitionTakesEveryTouchFromItsFirstFrameAndOutlivesTheSceneThatItReplaces) {
    Scenes::Load("First");
    // The task ends when the new scene is there, not when the cover has gone. The checks below
    // follow the two separately.
    const Task<> change = SceneTransitioner::Start(LoadSecond, {}, {}, 0, true);
    bench.RunFrames();
    EXPECT_TRUE(IsCovered());
    bench.RunFor(0.3f);
    bench.Screenshot("HubTransition");
    // The load waits behind the cover: at 0.3 seconds touches are already taken, but the old scene
    // is still the active one.
    EXPECT_EQ(Scenes::Active().Name(), "First");

    ASSERT_TRUE(bench.RunUntil([&] { return change.IsDone(); }, 0.2f));
    EXPECT_EQ(Scenes::Active().Name(), "Second");
    // The first scene is gone and the transitioner is still there, so it cannot have belonged to
    // that scene. It needs the time that follows to uncover the new one, then removes itself.
    EXPECT_NE(Scenes::FindComponent<SceneTransitioner>(), nullptr);
    bench.RunFor(0.35f);
    EXPECT_EQ(Scenes::FindComponent<SceneTransitioner>(), nullptr);
    EXPECT_FALSE(IsCovered());
}

TEST_F(ScreensTest, ATransitionWithoutItsAnimationIsNeverSeen) {
    const Task<> change = SceneTransitioner::Start(LoadSecond, {}, {}, 0, false);
    // Looks before each frame, the first included, so that a cover of a single frame would be
    // noticed too.
    while (!change.IsDone()) {
        EXPECT_FALSE(IsCovered());
        bench.RunFrames();
    }
    bench.RunFrames(2);
    EXPECT_EQ(Scenes::FindComponent<SceneTransitioner>(), nullptr);
}

TEST_F(ScreensTest, ALoadThatFailsOrIsCancelledLeavesNoCover) {
    const Task<> awaited = SceneTransitioner::Start(FailToLoad, {}, {}, 0, true);
    // The same failure again, but nobody keeps this task. The difference shows in the log below.
    SceneTransitioner::Start(FailToLoad, {}, {}, 0, true);
    CancellationSource wanted;
    const Task<> cancelled = SceneTransitioner::Start(LoadSecond, wanted.Token(), {}, 0, true);
    bench.RunFrames();
    // Comes one frame after the start, while the cover is still closing, so the load has not begun
    // and "Second" must not appear later.
    wanted.Cancel();
    bench.RunFor(1);

    EXPECT_THROW(awaited.Result(), IOError);
    EXPECT_THROW(cancelled.Result(), OperationCancelled);
    // One entry for two failures and a cancellation. The kept task hands its error to Result(),
    // the dropped one has nobody to tell but the log, and a cancellation is no error.
    EXPECT_THAT(bench.TakeErrors(), SizeIs(1));
    EXPECT_EQ(Scenes::FindComponent<SceneTransitioner>(), nullptr);
    EXPECT_EQ(Scenes::Find("Second"), nullptr);
}

// --- The internet

TEST_F(ScreensTest, TheGateAsksAgainUntilThereIsInternet) {
    int passed = 0;
    const auto pass = [&] { ++passed; };
    // With internet the action runs within the call, without any question.
    bench.Manager().InternetGate->EnsureInternetReachable(pass, false);
    EXPECT_EQ(passed, 1);

    bench.isOnline = false;
    bench.Manager().InternetGate->EnsureInternetReachable(pass, false);
    EXPECT_EQ(bench.parent.Question().Text("ok"), bench.Manager().LocalizeText("retry"));
    EXPECT_FALSE(bench.parent.Question().Has("closeButton"));
    // Trying again while still offline brings the question back. There is one and not two, and the
    // action has not run.
    bench.parent.Answer(true);
    ASSERT_EQ(bench.parent.QuestionCount(), 1);
    bench.isOnline = true;
    bench.parent.Answer(true);
    EXPECT_EQ(passed, 2);
    EXPECT_EQ(bench.parent.QuestionCount(), 0);
}

TEST_F(ScreensTest, AnAlertThatMayBeClosedDropsItsAction) {
    InternetGate& gate = *bench.Manager().InternetGate;
    // Neither closing, dropping nor disposing may run the action. Any call of it fails the test.
    const auto fail = [] { FAIL(); };
    const Subscription closed = gate.ShowNoConnectionPopup(fail, true);
    EXPECT_TRUE(bench.parent.Question().Has("closeButton"));
    // Answering no closes the alert for good, unlike a retry, which would ask again.
    bench.parent.Answer(false);
    EXPECT_EQ(bench.parent.QuestionCount(), 0);

    { const Subscription dropped = gate.ShowNoConnectionPopup(fail, false); }
    // The subscription owns the alert: leaving the block closed it. A caller has to keep the
    // subscription for as long as the alert should stand.
    EXPECT_EQ(bench.parent.QuestionCount(), 0);
    const Subscription open = gate.ShowNoConnectionPopup(fail, false);
    // Dispose() closes what the gate still shows, even though the subscription is held.
    gate.Dispose();
    EXPECT_EQ(bench.parent.QuestionCount(), 0);
}

// --- Over the game

struct Step : framework::CommandScriptableObject {
    // The list is kept by reference, so both steps write into one order. It has to outlive them.
    Step(std::vector<std::string>& steps, std::string text) : log(steps), name(std::move(text)) {}
    Task<> Execute(CancellationToken, framework::Progress) override {
        // Noted before the outcome is decided, so a step that fails is in the list as well. That
        // is why the test clears it after the failure.
        log.push_back(name);
        return fails ? FailedTask(IOError(name)) : CompletedTask();
    }

    std::vector<std::string>& log;
    std::string name;
    bool fails = false;
};

TEST_F(ScreensTest, TheProductMakesRoomForTheFirstModalAndGoesOnAfterTheLast) {
    std::vector<std::string> steps;
    const auto before = std::make_shared<Step>(steps, "before");
    bench.Manager().UICompatibilityManager =
        std::make_shared<UICompatibilityManager>(before, std::make_shared<Step>(steps, "after"));
    TovariFamilyManager& manager = bench.Manager();
    // A modal is known by an address. The values of these two variables do not matter, but they
    // have to be distinct objects that live through the test.
    const int dialog = 1;
    const int report = 2;

    before->fails = true;
    EXPECT_THROW(bench.Await(manager.ShowUIModal(&dialog)), IOError);
    // A modal for which no room could be made is not counted. Otherwise the next one would not be
    // the first and "before" would not run again.
    EXPECT_THAT(manager.UICompatibilityManager->Sources(), IsEmpty());
    before->fails = false;
    steps.clear();

    // The dialog is shown twice and the report once, so the dialog needs two closings. After the
    // first, both are still open and "after" has not run. After the second the report remains, and
    // closing it runs "after".
    bench.Await(manager.ShowUIModal(&dialog));
    bench.Await(manager.ShowUIModal(&dialog));
    bench.Await(manager.ShowUIModal(&report));
    bench.Await(manager.CloseUIModal(&dialog));
    EXPECT_THAT(steps, ElementsAre("before"));
    bench.Await(manager.CloseUIModal(&dialog));
    EXPECT_THAT(manager.UICompatibilityManager->Sources(), SizeIs(1));
    bench.Await(manager.CloseUIModal(&report));
    EXPECT_THAT(steps, ElementsAre("before", "after"));
}

// --- The device

TEST_F(ScreensTest, AScreenIsATabletByItsSizeAndItsShape) {
    struct Row {
        int width;
        int height;
        float dpi;
        bool isTablet;
    };
    // Size and shape both count. 1920 x 1080 at 326 dpi is about 6.8 inches across and a tablet,
    // 1334 x 750 is about 4.7 and is not. 2400 x 1080 at 100 dpi would be 26 inches, but is more
    // than twice as long as wide. A dpi or a width of zero has to give an answer too, and counts
    // as a tablet.
    const Row rows[] = {{2048, 1536, 264, true}, {1920, 1080, 326, true}, {2400, 1080, 100, false},
                        {1334, 750, 326, false}, {800, 600, 0, true},     {0, 600, 96, true}};
    for (const Row& row : rows) {
        Screen::SetSize(row.width, row.height);
        Screen::SetDpi(row.dpi);
        EXPECT_EQ(ScreenOrientationUtility::IsTablet(), row.isTablet) << row.width << " x " << row.height;
    }
}

TEST_F(ScreensTest, AWishForAnotherOrientationIsNotedAndTurnsNoWindow) {
    using enum ScreenOrientation;
    ScreenOrientationUtility::ForcePortrait();
    EXPECT_EQ(Screen::Orientation(), Portrait);
    // The wish is noted as the orientation, but the width stays as it was: a window is not turned.
    EXPECT_EQ(Screen::Width(), 1024);
    ScreenOrientationUtility::ForceLandscape();
    EXPECT_EQ(Screen::Orientation(), LandscapeLeft);

    // A reference to the manager's own settings, so each assignment below changes what the next
    // restore reads.
    OrientationSettings& product = bench.Manager().Settings->orientationSettings;
    product = {.screenOrientation = PortraitUpsideDown};
    ScreenOrientationUtility::RestoreProductOrientation();
    EXPECT_EQ(Screen::Orientation(), PortraitUpsideDown);
    // It is upright already.
    ScreenOrientationUtility::ForcePortrait();
    EXPECT_EQ(Screen::Orientation(), PortraitUpsideDown);
    product = {.screenOrientation = AutoRotation, .autorotateToLandscapeLeftAllowed = false};
    OrientationSettings().Apply();
    EXPECT_EQ(Screen::Orientation(), LandscapeRight);

    product.autorotateToLandscapeRightAllowed = false;
    // With both landscape directions forbidden, the failure is logged and not thrown. The await
    // returns normally.
    bench.Await(ScreenOrientationUtility::RestoreProductOrientation());
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(testing::HasSubstr("No screen rotation available.")));
}

}  // namespace
