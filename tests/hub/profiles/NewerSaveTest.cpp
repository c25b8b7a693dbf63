// What happens in the family hub when another device has a newer save, and the child is playing.

#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/canvas/Stage.h"
#include "engine/core/Time.h"
#include "framework/views/SpinnerView.h"
#include "hub/profiles/ProfileSessionManager.h"
#include "hub/profiles/ProfileSyncStorageTriggers.h"
#include "profiles/model/ProfileManager.h"
#include "profiles/support/CloudSave.h"

namespace {

using namespace engine;
using profiles::SynchronizationException;
using profiles::SynchronizationState;
using testing::ElementsAre;
using testing::HasSubstr;

// Counts how often the game was loaded.
struct LoadGame : framework::ICommand {
    Task<> Execute(CancellationToken, framework::Progress) override {
        ++loads;
        return failure ? FailedTask(failure) : CompletedTask();
    }

    int loads = 0;
    std::exception_ptr failure;
};

class FamilysNewerSaveTest : public testing::Test {
protected:
    FamilysNewerSaveTest() {
        stage.Await(sessions.Start(mira));
        game->loads = 0;
        trigger->Attach(*save);
    }
    ~FamilysNewerSaveTest() override { trigger->Detach(); }

    // Seconds until the spinner has gone.
    float ComeBackAfter(float seconds) {
        Application::FocusChanged()(false);
        stage.RunFor(seconds);
        const float start = Time::Now();
        Application::FocusChanged()(true);
        stage.RunFrames();
        stage.RunUntil([this] { return !spinner.Visible(); }, 60);
        const float waited = Time::Now() - start;
        stage.RunFor(1);
        return waited;
    }
    bool IsPlaying() const { return sessions.IsPlaying(*mira); }

    test::Stage stage{{ui::Embed<framework::SpinnerView>("Busy")}};
    framework::SpinnerView& spinner = stage.Get<framework::SpinnerView>("Busy");
    const std::shared_ptr<LoadGame> game = std::make_shared<LoadGame>();
    profiles::ProfileManager list{5};
    hub::ProfileSessionManager sessions{list, {game, game, game, nullptr}};
    const profiles::ProfilePtr mira = std::make_shared<profiles::Profile>("mira", "Mira");
    const std::shared_ptr<test::CloudSave> save = std::make_shared<test::CloudSave>(mira, sessions);
    const std::shared_ptr<hub::ProfileSyncStorageOnResume> trigger = std::make_shared<hub::ProfileSyncStorageOnResume>(
        spinner, sessions, hub::ProfileSyncStorageOnResume::Settings());
};

TEST_F(FamilysNewerSaveTest, IsLookedForWhenAChildComesBackToTheGame) {
    ComeBackAfter(4);
    EXPECT_EQ(save->requests, 0);
    EXPECT_NEAR(ComeBackAfter(6), 1, 0.1);
    EXPECT_EQ(save->requests, 1);
    EXPECT_TRUE(IsPlaying());
    EXPECT_EQ(game->loads, 0);

    save->seconds = 90;
    EXPECT_NEAR(ComeBackAfter(6), 20, 0.1);
    stage.Await(sessions.TearDownAll());
    ComeBackAfter(60);
    EXPECT_EQ(save->requests, 2);
}

TEST_F(FamilysNewerSaveTest, IsBroughtInAndTheGameReloadsWithIt) {
    save->isNewerInCloud = true;
    ComeBackAfter(6);
    EXPECT_FALSE(save->isNewerInCloud);
    EXPECT_EQ(game->loads, 1);
    EXPECT_TRUE(IsPlaying());

    // Whoever looks into a device's log afterwards can follow it.
    std::vector<std::string> steps;
    for (const LogEntry& entry : stage.Logs()) {
        if (entry.message.starts_with("ProfileSyncStorageOnResume.") || entry.message.starts_with("IsSolvable")) {
            steps.push_back(entry.message);
        }
    }
    EXPECT_THAT(steps, ElementsAre("ProfileSyncStorageOnResume.CheckConflicts - 1", "IsSolvableConflict: ",
                                   "ProfileSyncStorageOnResume.CheckConflicts - 3", HasSubstr("IsSolvableConflict: "),
                                   "ProfileSyncStorageOnResume.CheckConflicts - 4\n"
                                   "IsSolvableConflict: True IsPlaying: True",
                                   "ProfileSyncStorageOnResume.CheckConflicts - 5",
                                   "ProfileSyncStorageOnResume.CheckConflicts - 6"));
}

// Left paused, the game would run on, and nothing of it would reach the cloud any more.
TEST_F(FamilysNewerSaveTest, NeverLeavesThePlayPausedWhenItCannotBeBroughtIn) {
    save->isNewerInCloud = true;
    save->failureWhilePaused =
        AsExceptionPtr(SynchronizationException(SynchronizationState::None, AsExceptionPtr(IOError("lost"))));
    ComeBackAfter(6);
    EXPECT_EQ(game->loads, 0);
    EXPECT_TRUE(IsPlaying());

    save->failureWhilePaused = nullptr;
    game->failure = AsExceptionPtr(IOError("no scene"));
    ComeBackAfter(6);
    EXPECT_EQ(game->loads, 1);
    EXPECT_TRUE(IsPlaying());
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("no scene")));
}

TEST_F(FamilysNewerSaveTest, AGameThatWasNotStartedCannotBeReloaded) {
    const profiles::ProfileSessionPtr idle = sessions.Create(std::make_shared<profiles::Profile>("idle", ""));
    EXPECT_THROW(stage.Await(idle->Reload()), InvalidOperationError);
    EXPECT_EQ(game->loads, 0);
    EXPECT_EQ(stage.Await(idle->Quit()), nullptr);
    EXPECT_EQ(game->loads, 1);
}

}  // namespace
