#include <gmock/gmock.h>

#include "accounts/support/PlayedProfile.h"
#include "accounts/sync/ProfileSyncStorageOnResume.h"
#include "accounts/sync/SceneContextLoaderSynchronizerTransitioner.h"
#include "accounts/sync/SynchronizeOnResumeTrigger.h"
#include "engine/canvas/Stage.h"
#include "engine/core/Time.h"
#include "profiles/support/CloudSave.h"
#include "profiles/sync/ProfileSynchronizers.h"

// What happens when another device has a newer save, and the child is playing.
namespace {

using namespace accounts;
using namespace engine;
using namespace profiles;
using enum SynchronizationState;
using std::chrono::seconds;
using testing::ElementsAre;
using testing::HasSubstr;

struct Ears : framework::IApplicationEventManager {
    void Add(framework::IApplicationResumeHandler& handler) override { handlers.push_back(&handler); }
    void Remove(framework::IApplicationResumeHandler& handler) override { std::erase(handlers, &handler); }
    void Resume(seconds asleep) {
        for (auto* handler : handlers) handler->OnApplicationResume(asleep);
    }

    std::vector<framework::IApplicationResumeHandler*> handlers;
};

class NewerSave : public testing::Test, protected test::PlayedProfile {
protected:
    NewerSave() {
        stage.Await(sessions.Start(ada));
        TakeStory();
    }

    bool IsPlaying() const { return sessions.IsPlaying(*ada); }

    test::Stage stage{{ui::Embed<framework::SpinnerView>("Busy")}};
    framework::SpinnerView& spinner = stage.Get<framework::SpinnerView>("Busy");
    const std::shared_ptr<test::CloudSave> saveOfAda = std::make_shared<test::CloudSave>(ada, sessions);
    test::CloudSave& save = *saveOfAda;
    Ears ears;
};

class OnResume : public NewerSave {
protected:
    OnResume() { trigger->Attach(save); }
    ~OnResume() override { trigger->Detach(); }

    // Seconds until the spinner has gone.
    float Resume(int asleep = 6) {
        const float start = Time::Now();
        ears.Resume(seconds(asleep));
        stage.RunFrames();
        stage.RunUntil([this] { return !spinner.Visible(); }, 30);
        return Time::Now() - start;
    }

    const std::shared_ptr<ProfileSyncStorageOnResume> trigger =
        std::make_shared<ProfileSyncStorageOnResume>(ears, spinner, sessions, nullptr);
};

TEST_F(OnResume, AChildWhoWasAwayForSomeSecondsWaitsForALookAtTheCloud) {
    Resume(5);
    EXPECT_EQ(save.requests, 0);
    EXPECT_NEAR(Resume(), 1, 0.1);
    EXPECT_EQ(save.requests, 1);
    save.seconds = 1.5f;
    EXPECT_NEAR(Resume(), 1.5, 0.1);
    EXPECT_TRUE(IsPlaying());
    EXPECT_EQ(TakeStory(), "");

    ada->SetNickname("Ada");
    stage.Await(sessions.TearDownAll());
    Resume(60);
    EXPECT_EQ(save.requests, 2);
}

TEST_F(OnResume, ANewerSaveIsBroughtInAndTheGameReloadsWithIt) {
    save.isNewerInCloud = true;
    Resume();
    EXPECT_FALSE(save.isNewerInCloud);
    ASSERT_TRUE(stage.RunUntil([&] { return story.ends_with("uncover "); }));
    EXPECT_EQ(TakeStory(), "cover reload uncover ");
    EXPECT_TRUE(IsPlaying());
}

// Left paused, the game would run on, and nothing of it would reach the cloud any more.
TEST_F(OnResume, WhatCannotBeBroughtInNeverLeavesThePlayPaused) {
    const auto fault = AsExceptionPtr(SynchronizationException(None, AsExceptionPtr(IOError("lost"))));
    const std::tuple<std::exception_ptr, float, std::exception_ptr, const char*> cases[] = {
        {fault, 0.1f, nullptr, ""},
        {AsExceptionPtr(FormatError("odd")), 0.1f, nullptr, "Unexpected exception: odd"},
        {nullptr, 0.1f, AsExceptionPtr(IOError("no scene")), "Unexpected exception: no scene"},
    };
    for (const auto& [failure, duration, reloadFailure, error] : cases) {
        save.isNewerInCloud = true;
        save.failureWhilePaused = failure;
        reload->failure = reloadFailure;
        Resume();
        stage.RunFor(1);
        EXPECT_TRUE(IsPlaying()) << error;
        const std::vector<std::string> errors = stage.TakeErrors();
        EXPECT_THAT(errors.empty() ? "" : errors.back(), HasSubstr(error));
    }
}

TEST_F(OnResume, NobodyWaitsLongerThanFiveSeconds) {
    spinner.SetVisible(true, &save);
    ears.Resume(seconds(6));
    stage.RunFor(5.1f);
    EXPECT_EQ(stage.Logs().back().message, "ProfileSyncStorageOnResume CheckConflicts cancelled");
    EXPECT_EQ(save.requests, 0);
    spinner.SetVisible(false, &save);
    EXPECT_FALSE(spinner.Visible());

    save.seconds = 60;
    EXPECT_NEAR(Resume(), 5, 0.1);
    EXPECT_FALSE(save.IsSynchronizing());
    EXPECT_TRUE(IsPlaying());
}

TEST_F(NewerSave, AfterALongSleepTheOtherDocumentsAreSynchronisedToo) {
    const auto trigger = std::make_shared<SynchronizeOnResumeTrigger>(ears);
    trigger->Attach(save);
    ears.Resume(seconds(120));
    EXPECT_EQ(save.requests, 0);
    ears.Resume(seconds(121));
    ears.Resume(seconds(121));
    EXPECT_EQ(save.requests, 1);
    EXPECT_EQ(stage.Logs().back().message, "SynchronizeOnResumeTrigger sync CloudSave after sleep time 121s > 120s");
    trigger->Detach();
    EXPECT_TRUE(ears.handlers.empty());
}

struct NotedLoader : framework::ISceneContextLoader {
    explicit NotedLoader(std::string& story) : story(story) {}
    framework::SceneContext* Context() const override { return nullptr; }
    Task<ISceneContextLoader*> LoadSceneAsync(framework::SceneLoad load) override {
        story += load.sceneName + " ";
        return CompletedTask<ISceneContextLoader*>(this);
    }
    Task<> UnloadSceneAsync(std::string) override { return CompletedTask(); }

    std::string& story;
};

TEST_F(NewerSave, ASceneChangeBringsItInAndReloadsTheGameInstead) {
    ProfileSynchronizerManager synchronizers(std::make_shared<FuncFactory<ProfileSynchronizerPtr, ProfilePtr>>(
        [this](const ProfilePtr&) { return saveOfAda; }));
    NotedLoader enclosed(story);
    SceneContextLoaderSynchronizerTransitioner loader({{"Menu"}, {"Menu"}}, enclosed, transitions, synchronizers,
                                                      sessions);
    const auto load = [&](const char* scene) {
        const bool isLoaded = stage.Await(loader.LoadSceneAsync({scene})) == &enclosed;
        return (isLoaded ? "loaded " : "") + TakeStory();
    };
    save.isNewerInCloud = true;
    EXPECT_EQ(load("Menu"), "loaded cover Menu uncover ") << "Nothing has been refused yet";
    stage.Await(save.Synchronize());
    EXPECT_EQ(load("Level"), "loaded cover Level uncover ");
    save.failureWhilePaused = AsExceptionPtr(FormatError("odd"));
    EXPECT_EQ(load("Menu"), "loaded cover Menu uncover ");
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("Unexpected exception: odd")));
    EXPECT_TRUE(IsPlaying());

    save.failureWhilePaused = nullptr;
    EXPECT_EQ(load("Menu"), "cover reload uncover ");
    EXPECT_TRUE(IsPlaying());
}

}  // namespace
