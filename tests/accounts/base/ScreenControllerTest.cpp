/*
 * Plays one screen on a stage and follows the task that Play returns. The task stays open while
 * the screen shows, finishes after Complete, and ends as cancelled when its token is cancelled or
 * the controller's object is destroyed.
 */
#include <gmock/gmock.h>

#include "accounts/base/ScreenController.h"
#include "accounts/support/SchoolStage.h"
#include "framework/kit/Kit.h"

namespace {

using namespace engine;
using framework::View;
using testing::Contains;

struct Page : View {
    Page() : View(Starts::Hidden) {}
    ui::Node Tree() override { return framework::kit::ScreenLayer("Page", {ui::Stack("Words")}); }
};

struct PageController : accounts::ScreenController<Page> {};

struct Screens : testing::Test {
    // Declared before the stage because Into fills it while the stage is built.
    Ref<PageController> controller;
    test::SchoolStage stage{{ui::Embed<Page>("Welcome").With<PageController>().Into(controller)}};

    Screens() { controller->screen = controller->Object().GetComponent<Page>(); }
};

TEST_F(Screens, PlayingOneShowsItUntilItIsComplete) {
    const Task<> playing = controller->Play({});
    stage.RunFor(1);
    EXPECT_TRUE(controller->Screen()->Visible());
    EXPECT_FALSE(playing.IsDone());
    EXPECT_THAT(stage.analytics->Take(), Contains("Display LoginAccess Screen screen_name=Welcome"));

    controller->Complete();
    stage.Await(playing);
    EXPECT_FALSE(controller->Screen()->Visible());
}

TEST_F(Screens, WhoeverWaitsForOneHearsThatItIsCancelledOrGone) {
    CancellationSource flow;
    const Task<> cancelled = controller->Play(flow.Token());
    flow.Cancel();
    EXPECT_THROW(stage.Await(cancelled), OperationCancelled);

    // The controller can be played again after a cancelled run. Nobody can cancel this token, so
    // destroying the object is what ends the wait.
    const Task<> abandoned = controller->Play({});
    controller->Object().Destroy();
    EXPECT_THROW(stage.Await(abandoned), OperationCancelled);
}

}  // namespace
