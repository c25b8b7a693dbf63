#include <gmock/gmock.h>

#include "accounts/support/PlayedProfile.h"
#include "engine/support/TestBench.h"

namespace {

using namespace engine;
using profiles::PlaySessionPtr;
using testing::ElementsAre;
using testing::ThrowsMessage;

struct ProfileSessions : testing::Test, test::PlayedProfile {
    profiles::ProfileSessionPtr Session() { return sessions.TryGet(*ada); }

    test::TestBench bench;
};

TEST_F(ProfileSessions, StartReloadAndQuitRunTheirCommandBehindACover) {
    const PlaySessionPtr first = bench.Await(sessions.Start(ada));
    EXPECT_TRUE(first->IsPlaying());
    const PlaySessionPtr second = bench.Await(Session()->Reload());
    EXPECT_NE(first, second);
    EXPECT_EQ(sessions.GetCurrent(), Session());

    const Task<PlaySessionPtr> leaving = Session()->Quit();
    EXPECT_FALSE(second->IsPlaying());
    EXPECT_EQ(Session()->PlaySession(), nullptr);
    EXPECT_EQ(bench.Await(leaving), second);
    EXPECT_EQ(TakeStory(), "cover start uncover cover reload uncover cover quit uncover ");
}

TEST_F(ProfileSessions, WithoutAPlaySessionThereIsNothingToReloadOrToQuit) {
    for (const auto ask : {&profiles::IProfileSession::Reload, &profiles::IProfileSession::Quit}) {
        EXPECT_THAT([&] { bench.Await((*Session().*ask)()); },
                    ThrowsMessage<InvalidOperationError>("no play session for profile Profile(ada, Ada)"));
    }
    EXPECT_EQ(TakeStory(), "");
}

TEST_F(ProfileSessions, AFailedStartIsLoggedAndLeavesAPlaySessionForTheCallerToTearDown) {
    settings.transitionEnabled = false;
    list.Remove(ada);
    list.Add(ada);
    start->failure = AsExceptionPtr(IOError("no game"));
    EXPECT_THROW(bench.Await(sessions.Start(ada)), IOError);
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(testing::HasSubstr("no game")));
    EXPECT_TRUE(sessions.IsPlaying(*ada));
    bench.Await(sessions.TearDownAll());
    EXPECT_FALSE(sessions.IsPlaying(*ada));
    EXPECT_EQ(TakeStory(), "start ");
}

}  // namespace
