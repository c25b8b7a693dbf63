/*
 * Checks where each type of user lands on starting and on quitting. One manager reads the user
 * type and hands the call to the student's or the teacher's manager: adults go to the main menu,
 * while a student goes straight into a play session for the current child. An offline variant
 * sends students to the menu as well.
 */
#include <gmock/gmock.h>

#include "accounts/base/Scenes.h"
#include "accounts/sessions/UserPlaySessionManager.h"
#include "accounts/support/PlayedProfile.h"
#include "engine/support/TestBench.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"

namespace {

using namespace accounts;
using namespace engine;
using namespace testing;

struct WaysIn : Test, test::PlayedProfile {
    const SceneEntry menu{kMainMenuScene, [](Scene&) {}};
    const SceneEntry login{kLoginScene, [](Scene&) {}};
    test::TestBench bench;
    framework::JsonUtilitySerializor serializer;
    framework::FileBaseStorageWithId store{serializer, bench.UserFolder() / "app.json", "app"};
    UserTypeManager userType{store, {}};
    UserStudentPlaySessionManager student{list, sessions, transitions};
    UserTeacherPlaySessionManager teacher{transitions};
    // Refers to the three members above it, so it has to be declared after them.
    UserPlaySessionManager everybody{userType, student, teacher};
};

TEST_F(WaysIn, AdultsChooseWhoPlaysAndAStudentPlaysAtOnce) {
    for (const UserType adult : {UserType::Teacher, UserType::Parent}) {
        userType.SetUserType(adult);
        bench.Await(everybody.Start());
        EXPECT_EQ(Scenes::Active().Name(), kMainMenuScene);
        bench.Await(everybody.Quit());
        EXPECT_EQ(Scenes::Active().Name(), kLoginScene);
    }
    // Discards what the rounds of the adults left in the story, so the next check sees the
    // student's start alone.
    TakeStory();
    userType.SetUserType(UserType::Student);
    list.SetCurrent(ada);
    bench.Await(everybody.Start());
    EXPECT_EQ(TakeStory(), "cover start uncover ");
    EXPECT_TRUE(sessions.IsPlaying(*ada));
    bench.Await(everybody.Quit());
    EXPECT_FALSE(sessions.IsPlaying(*ada));
}

TEST_F(WaysIn, WithoutAccountsAStudentChoosesToo) {
    Container services;
    services.BindBorrowed<framework::ITransitionerManager>(transitions);
    UserOfflinePlaySessionManagerInstaller().Install(services);
    userType.SetUserType(UserType::Student);
    // The installer needs nothing here but the transitions; no student manager and no user type
    // are bound.
    auto& offline = services.Resolve<IUserPlaySessionManager>();
    bench.Await(offline.Start());
    EXPECT_EQ(Scenes::Active().Name(), kMainMenuScene);
    bench.Await(offline.Quit());
    EXPECT_EQ(Scenes::Active().Name(), kLoginScene);
}

TEST_F(WaysIn, NobodyCountsAsPlayingAGameThatHasNotStarted) {
    // No child is current yet, so there is nobody to start for.
    EXPECT_THROW(bench.Await(student.Start()), InvalidOperationError);
    list.SetCurrent(ada);
    start->failure = AsExceptionPtr(IOError("no game"));
    EXPECT_THROW(bench.Await(student.Start()), IOError);
    // A failed start of the session itself leaves a play session behind, so the student's manager
    // has to tear it down before it passes the error on.
    EXPECT_FALSE(sessions.IsPlaying(*ada));
    // The failed start was also logged, and that entry is taken out here.
    bench.TakeErrors();
}

}  // namespace
