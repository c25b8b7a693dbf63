// The islands on which a child says who is playing.

#include <gmock/gmock.h>

#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/Probe.h"
#include "framework/settings/Deployment.h"
#include "hub/core/Session.h"
#include "hub/support/HubProgram.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace {

using namespace engine;

// Follows a child from the islands to the launchpad and into the game in a running hub. Open
// starts the program, waits for onboarding, creates the children, sets the number of sessions and
// then loads the islands, in that order, because the scene depends on both. The tests look at
// which buttons and islands are there, tap one and wait for the next scene by its name.
void Open(test::HubProgram& hub, const std::vector<std::string>& children, int sessionCount) {
    // Has to be in place before Start, which sets the program up.
    hub.change = [](hub::TovariFamilyProductSettings& product) { product.sessionsBeforeShowingAppsHub = 0; };
    hub.Start();
    ASSERT_TRUE(hub.Reaches("OnboardingProfile"));
    for (const std::string& name : children) hub.Await(hub.Manager().ProfileManager->SynchronizedCreate(name, {}));
    hub.Manager().Session->Data.sessionCount = sessionCount;
    Scenes::Load("TovariFamilyIslandsOverview");
    hub.RunFor(1);
}

TEST(IslandsTest, OnlyAFamilyThatKnowsTheHubOrHasAChoiceStopsThere) {
    struct Row {
        std::vector<std::string> children;
        int sessionCount;
        // None where the islands go by themselves.
        std::string button;
        std::string next;
    };
    // A lone child in session 0 goes on to the game untouched. After one session the same child
    // gets a Play button, and two children are a choice even in session 0.
    const Row rows[] = {{{"Ada"}, 0, "", "Game"},
                        {{"Ada"}, 1, "Play", "TovariFamilyLaunchpad"},
                        {{"Ada", "Emil"}, 0, "Emil", "TovariFamilyLaunchpad"}};
    for (const Row& row : rows) {
        test::HubProgram hub;
        Open(hub, row.children, row.sessionCount);
        for (const char* button : {"Play", "Ada", "Emil"}) {
            const bool isChild = std::ranges::count(row.children, button) > 0;
            // With Ada and Emil both names are seen, whichever is tapped later. With Ada alone her
            // name is not, and Play appears just in the second row.
            EXPECT_EQ(hub.Sees(button), row.button == button || (isChild && row.children.size() > 1)) << button;
        }
        if (!row.button.empty()) hub.Tap(row.button);
        EXPECT_TRUE(hub.Reaches(row.next, 3)) << row.next;
    }
}

TEST(IslandsTest, AreThoseOfThePublishersAppsAndLeadIntoTheGameWhateverTheListSays) {
    struct Row {
        std::string apps;
        std::vector<std::string> others;
        bool namesOurs;
    };
    const std::string ours = R"({"iOSBundleId": "com.corvane.duzavur"})";
    const std::string a = R"({"iOSBundleId": "test.a", "island": "Hub/Islands/Plimbu"})";
    const std::string b = R"({"iOSBundleId": "test.b", "island": "Hub/Islands/Tikuvo"})";
    // The list may name our app, name it with an island that does not exist, or leave it out. The
    // last row differs in one capital letter, which counts as leaving it out.
    for (const auto& [apps, others, namesOurs] :
         {Row{ours, {}, true}, Row{R"({"iOSBundleId": "com.corvane.duzavur", "island": "Hub/Lost"})", {}, true},
          Row{a + "," + ours + "," + b, {"test.a", "test.b"}, true}, Row{"", {}, false}, Row{b, {"test.b"}, false},
          Row{R"({"iOSBundleId": "com.corvane.Duzavur"})", {}, false}}) {
        SCOPED_TRACE(apps);
        test::HubProgram hub;
        Open(hub, {"Ada"}, 1);
        // Open has already shown the islands with the former catalogue, so the scene is loaded
        // once more.
        framework::Deployment::Use(R"({"FamilyCatalogue": {"appItems": [)" + apps + "]}}");
        Scenes::Load("TovariFamilyIslandsOverview");
        hub.RunFor(1);
        std::vector<std::string> seen;
        for (const SceneObject* island : Probe::Find("Islands/Others").Object().Children()) {
            // The balloon and the gulls share the parent with the islands but stand for no app.
            if (island->Name() != "Balloon" && island->Name() != "Gulls") seen.push_back(island->Name());
        }
        EXPECT_EQ(seen, others);
        // Our own island is drawn once, even when the list lacks it or gives it a picture that
        // cannot be found.
        EXPECT_EQ(hub.Drawn().Pictures("Hub/Islands/Duzavur").size(), 1u);
        const auto isWarning = [](const LogEntry& entry) { return entry.message.starts_with("FamilyCatalogue."); };
        // A warning is logged exactly when the list does not name our app.
        EXPECT_EQ(std::ranges::none_of(hub.Logs(), isWarning), namesOurs);
        hub.Tap("Play");
        EXPECT_TRUE(hub.Reaches("TovariFamilyLaunchpad", 3));
        hub.RunFor(1);
        hub.Tap("Buttons/Play");
        EXPECT_TRUE(hub.Reaches("Game", 3));
    }
}

TEST(IslandsTest, TenQuickTapsLeadOnOnce) {
    test::HubProgram hub;
    Open(hub, {"Ada", "Emil", "Mathilda"}, 0);
    int loads = 0;
    Scenes::SceneLoaded().Add(hub, [&](const std::string&) { ++loads; });
    hub.Tap("Emil");
    // Even taps land at x 510, odd ones at 350. They come after Emil was chosen and may neither
    // change the child nor load a scene again.
    for (int i = 0; i < 10; ++i) hub.Tap(Vector2{i % 2 ? 350.0f : 510.0f, 670});
    EXPECT_TRUE(hub.Reaches("TovariFamilyLaunchpad", 2));
    hub.RunFor(1);
    EXPECT_EQ(loads, 1);
    EXPECT_EQ(hub.Manager().ProfileManager->Current()->Nickname(), "Emil");

    hub.RunFor(1);
    hub.Tap("Buttons/Play");
    for (int i = 0; i < 10; ++i) hub.Tap(Vector2{512, 690});
    EXPECT_TRUE(hub.Reaches("Game", 3));
    hub.RunFor(1);
    // The launchpad and the game, one load each.
    EXPECT_EQ(loads, 2);
}

TEST(IslandsTest, OnThePlanetTheGamesOwnIslandAndTheWayBackLeadIntoTheGame) {
    test::HubProgram hub;
    Open(hub, {"Ada"}, 1);
    // No island is tapped for a child here, so the current one is set by hand.
    hub.Manager().ProfileManager->SetCurrent(hub.Manager().ProfileManager->Profiles().front());
    for (const char* way : {"item_0", "Back"}) {
        Scenes::Load("TovariFamilyAppsHub");
        hub.RunFor(1);
        hub.Tap(way);
        EXPECT_TRUE(hub.Reaches("Game", 3)) << way;
        hub.RunFor(1);
    }
}

}  // namespace
