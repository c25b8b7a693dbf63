// How a parent is asked what they think of the game.

#include <gmock/gmock.h>

#include "hub/screens/dialogs/RateAppDialog.h"
#include "hub/screens/dialogs/SlackMessageSender.h"
#include "hub/support/FamilyBench.h"

namespace {

using namespace engine;
using namespace hub;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using enum RateAppDialogResult;

struct Store : IReviewManager {
    Task<ReviewErrorCode> RequestReviewFlow() override {
        ++requests;
        return CompletedTask(error);
    }
    Task<ReviewErrorCode> LaunchReviewFlow() override {
        ++shown;
        return CompletedTask(ReviewErrorCode::NoError);
    }

    ReviewErrorCode error = ReviewErrorCode::NoError;
    int requests = 0;
    int shown = 0;
};

class RatingTest : public testing::Test {
protected:
    RatingTest() {
        SceneObject& hub = bench.Manager().Object();
        hub.AddComponent<RateAppDialogProvider>();
        hub.AddComponent<RateAppManager>(store);
        bench.Manager().SlackMessageSender = std::make_shared<SlackMessageSender>(bench.Manager());
    }

    void Ask() {
        bench.RunFor(1);
        asking = RateAppeDialogExtension::RequestRateApp(*bench.Manager().UserDialogManager)
                     .Subscribe([this](RateAppDialogResult answer) { answers.push_back(answer); });
        bench.RunFor(0.3f);
    }

    test::FamilyBench bench;
    std::shared_ptr<Store> store = std::make_shared<Store>();
    std::vector<RateAppDialogResult> answers;
    Subscription asking;
};

TEST_F(RatingTest, EveryWayOutAnswersOnceHoweverOftenItIsTapped) {
    const std::pair<std::vector<const char*>, RateAppDialogResult> ways[] = {
        {{"Yes"}, RatingRequested}, {{"CloseQuestion"}, RateSkipped}, {{"No", "CloseFeedback"}, FeedbackSkipped}};
    for (const auto& [buttons, answer] : ways) {
        answers.clear();
        Ask();
        for (const char* button : buttons) {
            bench.RunFor(0.3f);
            CanvasRect& place = CanvasRect::Of(*SceneObject::Find(button));
            const Vector2 middle = Vector2{512, 384} + Scale(place.WorldPosition(), {76.8f, -76.8f});
            bench.Tap(button);
            for (int i = 0; i < 9; ++i) bench.Tap(middle);
        }
        EXPECT_THAT(answers, ElementsAre(answer));
        EXPECT_EQ(bench.Manager().UserDialogManager->RequestCount(), 0);
    }
    EXPECT_EQ(store->requests, 1);
    EXPECT_EQ(store->shown, 1);
}

TEST_F(RatingTest, WhileItFadesOutItAsksNoMore) {
    Ask();
    bench.Tap("CloseQuestion");
    bench.PressKey(Key::Escape);
    EXPECT_FALSE(bench.Sees("Submit"));
}

TEST_F(RatingTest, WhatAParentWritesReachesTheRelay) {
    Ask();
    bench.PressKey(Key::Escape);
    bench.RunFor(0.3f);
    bench.Tap("Submit");
    EXPECT_THAT(answers, IsEmpty());
    bench.Type("Words", "Flere kort, på norsk!");
    bench.RunFrames();
    bench.Tap("Submit");
    EXPECT_THAT(answers, ElementsAre(FeedbackSubmitted));
    bench.RunFrames(5);
    ASSERT_EQ(bench.family.Reviews().size(), 1u);
    const auto& form = bench.family.Reviews().front();
    EXPECT_EQ(form.front().name + "=" + form.front().bytes, "review=Flere kort, på norsk!");
    // Nobody is logged in.
    EXPECT_EQ(form.back().name, "graphicsDeviceType");
}

TEST_F(RatingTest, AFailureIsOnlyLogged) {
    store->error = ReviewErrorCode::ErrorRequestingFlow;
    Ask();
    bench.Tap("Yes");
    EXPECT_EQ(store->shown, 0);
    EXPECT_THAT(bench.TakeErrors(),
                ElementsAre("RateAppManager.OnShowInAppRateDialogRequestError error:ErrorRequestingFlow"));

    bench.servers.Spoil({.where = "relay"});
    Ask();
    bench.Tap("No");
    bench.RunFor(0.3f);
    bench.Type("Words", "Hm");
    bench.RunFrames();
    bench.Tap("Submit");
    EXPECT_THAT(answers, ElementsAre(RatingRequested, FeedbackSubmitted));
    bench.RunFrames(5);
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr("503")));
}

}  // namespace
