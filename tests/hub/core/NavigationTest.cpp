// The ways between the hub's scenes, into the game and back.

#include <gmock/gmock.h>

#include "engine/core/Strings.h"
#include "engine/scene/SceneObject.h"
#include "framework/kit/Kit.h"
#include "framework/views/SpinnerView.h"
#include "hub/core/Session.h"
#include "hub/screens/launchpad/LaunchpadViewController.h"
#include "hub/screens/profiles/ProfileCreateSceneView.h"
#include "hub/support/HubProgram.h"
#include "profiles/sessions/ProfileSessionManager.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace {

using namespace engine;
using namespace hub;
using profiles::Profile;
using profiles::ProfilePtr;
using testing::AnyOf;

// Starts the whole hub for each test and waits for the first scene. The ASSERT in SetUp() keeps
// the test body from running when that scene does not come, so the tests may take
// OnboardingProfile as the place they leave from.
class NavigationTest : public testing::Test {
protected:
    void SetUp() override {
        hub.Start();
        ASSERT_TRUE(hub.Reaches("OnboardingProfile"));
    }

    TovariFamilyManager& Manager() { return hub.Manager(); }
    // Of the scene that is running.
    std::string WhoPlays() {
        // There is no current session outside the game, and that reads as an empty id. Tests
        // compare with "" to say that nobody plays.
        const auto playing = Manager().ProfileSessionManager->GetCurrent();
        return playing ? playing->Profile()->Id() : "";
    }
    // Analytics events are observed through the log. The name may stand anywhere in a message, so
    // a name that is part of a longer one counts that one too.
    int EventCount(std::string_view name) {
        return static_cast<int>(
            std::ranges::count_if(hub.Logs(), [&](const LogEntry& entry) { return Contains(entry.message, name); }));
    }

    test::HubProgram hub;
};

TEST_F(NavigationTest, TheGameStartsForTheChildWhoIsThereWithWhatWasWonBefore) {
    struct Row {
        const char* name;
        const char* username;
        std::vector<std::string> children;
        const char* current;
        const char* player;
    };
    // Without a chosen child an anonymous family plays as "auto", even when it has mira. A parent
    // with a login gets the first child instead, so noor with {mira, tomas} plays as mira. A
    // chosen child goes before both rules.
    const Row rows[] = {
        {"an anonymous family without children", "stub_user_1", {}, "", "auto"},
        {"an anonymous family that has not chosen", "stub_user_1", {"mira"}, "", "auto"},
        {"a parent who has not chosen", "noor", {"mira", "tomas"}, "", "mira"},
        {"a parent whose child is a placeholder", "noor", {"auto", "tomas"}, "auto", "auto"},
        {"a chosen child", "noor", {"mira", "tomas"}, "tomas", "tomas"},
    };
    for (const Row& row : rows) {
        SCOPED_TRACE(row.name);
        // The username alone makes the family anonymous or known, so one running hub can serve all
        // the rows.
        Manager().Session->Data.userData->user->username = row.username;
        // The children of the row before have to go, or its choice would decide this row as well.
        // The saves are set afresh right after.
        Manager().ProfileManager->ClearKeepingSaves();
        hub.saves = {{"auto", "before"}};
        for (const std::string& id : row.children) {
            const auto child = std::make_shared<Profile>(id, id);
            Manager().ProfileManager->Add(child);
            // An empty current matches no id, so such rows leave the manager without a chosen
            // child.
            if (id == row.current) Manager().ProfileManager->SetCurrent(child);
        }
        hub.Await(Manager().GoToGame(true));
        EXPECT_EQ(Scenes::Active().Name(), "Game");
        EXPECT_EQ(WhoPlays(), row.player);
        // The whole map is compared, so the save has to be moved and not copied: for tomas the
        // entry "auto" is gone and "tomas" holds "before". When "auto" itself plays, it stays
        // where it was.
        EXPECT_EQ(hub.saves, (std::map<std::string, std::string>{{row.player, "before"}}));
    }
    // The game was entered five times in one run of the hub, yet the start is reported once.
    EXPECT_EQ(EventCount("Analytics Event: Start Game"), 1);
}

TEST_F(NavigationTest, AFamilyWithoutChildrenCreatesOneBeforeItPlays) {
    // Plays the part of the creation scene's user. A failed ASSERT in here leaves just the lambda
    // and not the test, so the caller goes on to its own checks.
    const auto createChild = [&](const std::string& id) {
        ASSERT_TRUE(hub.RunUntil([] { return Scenes::FindComponent<ProfileCreateSceneView>() != nullptr; }));
        // The creation scene is laid over the one before it, which stays loaded.
        ASSERT_TRUE(Scenes::Find("OnboardingProfile"));
        const auto child = std::make_shared<Profile>(id, id);
        // The profile is added before it is announced, so whoever hears of it finds it in the
        // manager.
        Manager().ProfileManager->Add(child);
        (*Scenes::FindComponent<ProfileCreateSceneView>()->OnProfileCreated)(child);
    };
    // Not awaited, because this way waits for a child that the next line creates. Awaiting it here
    // would hold up the test.
    Manager().GoToGame(false);
    createChild("mira");
    ASSERT_TRUE(hub.Reaches("Game"));
    EXPECT_EQ(WhoPlays(), "mira");

    // Where nothing can be created, the game is there all the same.
    const SceneEntry nothing{ProfileCreateSceneView::kScene, [](Scene&) {}};
    // Without children the way leads through the creation again, but the entry above has put an
    // empty scene in its place. With no view to ask, the game starts as "auto", the scene is
    // unloaded and one error is logged.
    Manager().ProfileManager->ClearKeepingSaves();
    Manager().GoToGame(false);
    ASSERT_TRUE(hub.RunUntil([&] { return WhoPlays() == "auto"; }));
    EXPECT_FALSE(Scenes::Find("CreateProfileScene"));
    EXPECT_THAT(hub.TakeErrors(), testing::ElementsAre(testing::StartsWith("Expected to find a Profile Create")));
}

TEST_F(NavigationTest, WhoeverHasLeftTheCreationIsLedNoFurther) {
    Manager().GoToGame(false);
    ASSERT_TRUE(hub.RunUntil([] { return Scenes::FindComponent<ProfileCreateSceneView>() != nullptr; }));
    // Taken while the view still exists. After the unload there is no component left to ask for
    // it.
    const auto created = Scenes::FindComponent<ProfileCreateSceneView>()->OnProfileCreated;
    hub.Await(Scenes::UnloadAsync(ProfileCreateSceneView::kScene));
    (*created)(nullptr);
    // Nothing is supposed to happen, so there is no event to wait for. The second gives a wrong
    // continuation time to show itself.
    hub.RunFor(1);
    EXPECT_EQ(Scenes::Active().Name(), "OnboardingProfile");
}

TEST_F(NavigationTest, TheWayBackEndsThePlay) {
    Manager().GoToProfileMenu();
    ASSERT_TRUE(hub.Reaches("TovariFamilyGameMenu"));
    // With a child selected the way into the game needs no creation scene and can be awaited.
    Manager().ProfileManager->AddAndSelect(std::make_shared<Profile>("mira", "Mira"));
    hub.Await(Manager().GoToGame(false));
    ASSERT_EQ(WhoPlays(), "mira");
    Manager().GoToProfileMenu();
    ASSERT_TRUE(hub.Reaches("TovariFamilyGameMenu"));
    // Leaving for the menu ends the profile's session along with the scene, so the next game
    // begins its own.
    EXPECT_EQ(WhoPlays(), "");
}

TEST_F(NavigationTest, AButtonLeadsToTheLaunchpadFromWhereverItStands) {
    // The test connects no handler. The LaunchpadButton component alone has to find the way and
    // report the event, in a scene that knows nothing of it.
    Mount(framework::kit::ScreenLayer("Canvas", {framework::kit::PrimaryButton("Apps", "").With<LaunchpadButton>()}),
          Scenes::Active());
    hub.RunFor(0.5f);
    hub.Tap("Apps");
    EXPECT_TRUE(hub.Reaches("TovariFamilyLaunchpad"));
    EXPECT_EQ(EventCount("Analytics Event: Open Launchpad"), 1);
}

TEST_F(NavigationTest, AnAdultComesToTheSettingsAndAChildStays) {
    // An empty scene under the name of the settings page, so that reaching it can be checked
    // without its contents.
    const SceneEntry settings{"TovariSettingsPage", [](Scene&) {}};
    Manager().GoToSettings(SettingsOrigin::Launchpad);
    ASSERT_TRUE(hub.RunUntil([&] { return hub.Sees("ParentsGateDialog/Close"); }));
    hub.RunFor(0.5f);
    hub.Tap("ParentsGateDialog/Close");
    // Closing the gate drops the way altogether: the scene stays and no opening is reported.
    hub.RunFor(1);
    EXPECT_EQ(Scenes::Active().Name(), "OnboardingProfile");
    EXPECT_EQ(EventCount("Analytics Event: Open Settings"), 0);

    Manager().GoToSettings(SettingsOrigin::Launchpad);
    ASSERT_TRUE(hub.RunUntil([&] { return hub.Sees("ParentsGateDialog"); }));
    hub.RunFor(0.5f);
    // The typed digits open the gate by themselves, with no button to confirm them.
    hub.Type("1980");
    ASSERT_TRUE(hub.Reaches("TovariSettingsPage"));
    EXPECT_EQ(Manager().SettingsOrigin, SettingsOrigin::Launchpad);
}

// A child plays, and from now on no server answers any more.
class SilentServers : public testing::Test {
protected:
    // The order matters. Creating the child needs an answer from the servers, so they fall silent
    // only after it is there and selected.
    void SetUp() override {
        hub.Start();
        ASSERT_TRUE(hub.Reaches("OnboardingProfile"));
        Manager().ProfileManager->SetCurrent(hub.Await(Manager().ProfileManager->SynchronizedCreate("Mira", {})));
        hub.servers.Spoil({.kind = standin::Fault::Kind::Stall, .times = 0});
    }

    TovariFamilyManager& Manager() { return hub.Manager(); }

    test::HubProgram hub{test::HubProgram::Servers::Family};
};

TEST_F(SilentServers, AWayThatStillWaitsForThemGivesWayToTheNextOne) {
    // Simulated seconds, long enough for each abandoned way to run out of patience. One that was
    // not really stopped would change the scene within them.
    constexpr float kLongerThanAnyWait = 40;
    const SceneEntry settings{"TovariSettingsPage", [](Scene&) {}};
    // Runs once without and once with the transition's cover, as a way can be overtaken in both.
    for (const bool isCovered : {false, true}) {
        // Three ways overlap here: the islands, 0.3 seconds later the game, and half a second
        // after that the settings. Each new one has to end the one before, and the last arrives
        // within a second although the servers are silent.
        Manager().GoToIslandsOverview();
        hub.RunFor(0.3f);
        const Task<> toTheGame = Manager().GoToGame(isCovered);
        hub.RunFor(0.5f);
        Manager().GoToSettingMenu();
        ASSERT_TRUE(hub.Reaches("TovariSettingsPage", 1));
        hub.RunFor(kLongerThanAnyWait);
        EXPECT_EQ(Scenes::Active().Name(), "TovariSettingsPage");
        // A way that was overtaken ends as cancelled. Its caller can tell that from a failure and
        // from an arrival.
        EXPECT_THROW(toTheGame.Result(), OperationCancelled);
    }
}

TEST_F(SilentServers, AWaitThatAnybodyWouldNoticeShowsAndTakesTheTouches) {
    Manager().GoToIslandsOverview();
    // The spinner waits before it shows, so a short delay does not flicker: at 0.4 seconds it is
    // hidden, at 0.8 it is there.
    hub.RunFor(0.4f);
    EXPECT_FALSE(Manager().Spinner->Visible());
    hub.RunFor(0.4f);
    EXPECT_TRUE(Manager().Spinner->Visible());
    // The spinner lies over the button and takes the touch, so the tap finds nothing it may press.
    EXPECT_ANY_THROW(hub.Tap("Welcome/Login"));
    // The wait for the servers has an end. The scene comes without their answer.
    ASSERT_TRUE(hub.Reaches("TovariFamilyIslandsOverview", 40));
    hub.RunFrames();
    EXPECT_FALSE(Manager().Spinner->Visible());
    // Unanswered requests may leave errors in the log. Their number is not the matter of this
    // test, so they are taken without a check.
    hub.TakeErrors();
}

}  // namespace
