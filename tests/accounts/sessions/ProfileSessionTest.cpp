/*
 * Checks the life of a child's play session, from start through reload to quit, how profiles
 * survive a restart of their host, and which child a new context is made for. The session tests
 * compare a story, a text to which covers and commands add their words in the order they run. The
 * context tests build a child container below an application container and let the installer pick
 * the profile from what is bound, who plays and who is current.
 */
#include <gmock/gmock.h>

#include "accounts/install/ServiceInstallers.h"
#include "accounts/profiles/ProfileAvatarBundle.h"
#include "accounts/sessions/ProfileSessionInstallers.h"
#include "accounts/support/PlayedProfile.h"
#include "accounts/support/SchoolStage.h"
#include "engine/support/TestBench.h"
#include "framework/persistence/DataStorageManagerInstaller.h"
#include "profiles/sync/ProfileServiceStub.h"
#include "profiles/sync/ProfileSynchronizers.h"
#include "profiles/sync/SyncProfileManager.h"

namespace {

using namespace engine;
using profiles::PlaySessionPtr;
using testing::ElementsAre;
using testing::ThrowsMessage;

struct ProfileSessions : testing::Test, test::PlayedProfile {
    // Looked up anew on each call, so a test sees the session that the manager holds at that
    // moment.
    profiles::ProfileSessionPtr Session() { return sessions.TryGet(*ada); }

    test::TestBench bench;
};

TEST_F(ProfileSessions, StartReloadAndQuitRunTheirCommandBehindACover) {
    const PlaySessionPtr first = bench.Await(sessions.Start(ada));
    EXPECT_TRUE(first->IsPlaying());
    const PlaySessionPtr second = bench.Await(Session()->Reload());
    // A reload ends with a new play session, while the session of the profile stays the current
    // one.
    EXPECT_NE(first, second);
    EXPECT_EQ(sessions.GetCurrent(), Session());

    // Not awaited yet: the play session has to be over and detached as soon as Quit returns its
    // task, before the cover and the command are done. The task then yields the play session that
    // was ended.
    const Task<PlaySessionPtr> leaving = Session()->Quit();
    EXPECT_FALSE(second->IsPlaying());
    EXPECT_EQ(Session()->PlaySession(), nullptr);
    EXPECT_EQ(bench.Await(leaving), second);
    // Three commands ran, each between its own cover and uncover, so the scene change stays hidden
    // from start to end.
    EXPECT_EQ(TakeStory(), "cover start uncover cover reload uncover cover quit uncover ");
}

TEST_F(ProfileSessions, WithoutAPlaySessionThereIsNothingToReloadOrToQuit) {
    // Both methods are called through member pointers, as they must fail with the same message and
    // without a cover or a command in the story.
    for (const auto ask : {&profiles::IProfileSession::Reload, &profiles::IProfileSession::Quit}) {
        EXPECT_THAT([&] { bench.Await((*Session().*ask)()); },
                    ThrowsMessage<InvalidOperationError>("no play session for profile Profile(ada, Ada)"));
    }
    EXPECT_EQ(TakeStory(), "");
}

TEST_F(ProfileSessions, AFailedStartIsLoggedAndLeavesAPlaySessionForTheCallerToTearDown) {
    // Without transitions the story holds just the command, which is why it reads "start " with no
    // cover around it.
    settings.transitionEnabled = false;
    list.Remove(ada);
    list.Add(ada);
    start->failure = AsExceptionPtr(IOError("no game"));
    EXPECT_THROW(bench.Await(sessions.Start(ada)), IOError);
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(testing::HasSubstr("no game")));
    // The exception reaches the caller and is logged too, but the play session stays. Whoever
    // calls Start has to tear it down after a failure.
    EXPECT_TRUE(sessions.IsPlaying(*ada));
    bench.Await(sessions.TearDownAll());
    EXPECT_FALSE(sessions.IsPlaying(*ada));
    EXPECT_EQ(TakeStory(), "start ");
}

// A host that synchronises nothing.
TEST(PlainHost, KeepsItsChildrenInAFileOfItsOwn) {
    test::TestBench bench;
    // Each call builds a fresh container on the same file path, so the second host can know Ada
    // from the file alone.
    const auto start = [] {
        const auto services = std::make_shared<Container>();
        accounts::StorageScriptableInstaller storage;
        storage.filePath = "host/children.json";
        storage.Install(*services);
        framework::DataStorageManagerInstaller({}).InstallBindings(*services);
        accounts::ProfileManagerInstaller().InstallBindings(*services);
        services->Initialize();
        return services;
    };
    const auto first = start();
    first->Resolve<profiles::IProfileManager>().AddAndSelect(std::make_shared<profiles::Profile>("ada", "Ada"));
    // Written out explicitly before the first host is disposed, as the second one reads the same
    // file.
    first->Resolve<framework::IDataStorageManager>().PersistChanges();
    first->Dispose();
    const auto second = start();
    // Current must not be null here, so the selection has come back along with the profile.
    EXPECT_EQ(second->Resolve<profiles::IProfileManager>().Current()->Nickname(), "Ada");
    second->Dispose();
}

// Whom a child's context is for.
struct ProfileContexts : testing::Test, test::PlayedProfile {
    std::string Open(const std::function<void(Container&)>& bindFirst = {}) {
        const auto context = std::make_shared<Container>(Container::Parents{app});
        // Runs before the installer, so that the installer finds a profile which is already bound.
        if (bindFirst) bindFirst(*context);
        accounts::ProfileSessionMonoInstaller installer;
        installer.resetProgressionCommand = &reset;
        installer.InstallBindings(*context);
        context->Initialize();
        // The command has its profile context once the container is initialized, and loses it
        // again when the container is disposed.
        EXPECT_TRUE(reset.CanRun());
        const auto& session = context->Resolve<profiles::IProfileSession>();
        EXPECT_TRUE(session.IsPlaying());
        EXPECT_EQ(*session.Profile(), context->Resolve<profiles::IProfile>());
        context->Dispose();
        EXPECT_FALSE(reset.CanRun());
        return session.Profile()->Id();
    }

    struct Reset : accounts::ResetProgressionCommand {
        // Makes the inherited profile context visible to the test, which checks just whether there
        // is one.
        bool CanRun() const { return ProfileContext() != nullptr; }
        Task<> Execute(CancellationToken, framework::Progress) override { return CompletedTask(); }
    } reset;
    test::SchoolStage stage{{}};
    profiles::ProfileServiceStub service;
    profiles::ProfileSynchronizerManager synchronizers{std::make_shared<profiles::ProfileSynchronizerFactoryStub>()};
    profiles::SyncProfileManager manager{list, service, synchronizers};
    const std::shared_ptr<Container> app = std::make_shared<Container>();
};

TEST_F(ProfileContexts, AreForWhoeverPlaysElseTheCurrentChildElseANewOne) {
    app->BindBorrowed<profiles::ISyncProfileManager>(manager);
    app->BindBorrowed<profiles::IProfileSessionManager>(sessions);
    app->BindInstance(std::make_shared<accounts::ProfileAvatarBundle>());
    EXPECT_EQ(Open(), "auto");
    stage.Await(sessions.TearDownAll());
    // The child that was made up for the context is not added to the list; ada is still alone
    // there.
    EXPECT_EQ(list.Count(), 1);

    const auto bob = std::make_shared<profiles::Profile>("bob", "Bob");
    list.AddAndSelect(bob);
    EXPECT_EQ(Open(), "bob");
    // Bob remains the current child, yet ada now plays, and playing counts for more than being
    // selected.
    stage.Await(sessions.Start(ada));
    EXPECT_EQ(Open(), "ada");
    stage.Await(sessions.TearDownAll());
    const auto named = std::make_shared<profiles::Profile>("cem", "Cem");
    // Nobody plays any more and bob is still selected, so the result shows that a bound profile
    // goes before the current one.
    EXPECT_EQ(Open([&](Container& context) { context.BindInstance<profiles::IProfile>(named); }), "cem");
}

}  // namespace
