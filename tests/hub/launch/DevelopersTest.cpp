// What the maker's own people can ask of the hub: with links, and in its hidden menu.

#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/files/Preferences.h"
#include "framework/core/BuildEnv.h"
#include "framework/kit/Kit.h"
#include "hub/core/Session.h"
#include "hub/login/LoginAccessControllerProxy.h"
#include "hub/remote/SplitToolService.h"
#include "hub/screens/debug/DebugMenu.h"
#include "hub/screens/widgets/QAGUI.h"
#include "hub/support/HubProgram.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace {

using namespace engine;
using namespace hub;
using profiles::Profile;
using testing::IsEmpty;
using testing::SizeIs;

class DevelopersTest : public testing::Test {
protected:
    void SetUp() override {
        hub.Start();
        ASSERT_TRUE(hub.Reaches("OnboardingProfile"));
    }
    void OpenMenu() {
        hub.Manager().GoToDebug();
        ASSERT_TRUE(hub.Reaches("TovariFamilyDebugMenu"));
        hub.RunFor(1);
    }

    test::HubProgram hub{test::HubProgram::Servers::Family};
};

TEST_F(DevelopersTest, SeeTheOverlayAndSendAReportWithALink) {
    Application::LinkOpened()("duzavur://x?sequence=1");
    EXPECT_FALSE(QAGUI::Active());
    Application::LinkOpened()("duzavur://x?qa=no");
    EXPECT_TRUE(QAGUI::Active());

    hub.TakeErrors();
    Application::LinkOpened()("duzavur://send-diagnostics");
    ASSERT_TRUE(hub.RunUntil([&] { return hub.Sees("UserChoiceDialog"); }));
    EXPECT_THAT(hub.TakeErrors(), SizeIs(testing::Le(1u)));
}

TEST_F(DevelopersTest, ReadAndOverrideTheRemoteConfiguration) {
    hub.family.Configure("sea", R"("blue")");
    OpenMenu();
    hub.Tap("Change");
    hub.Tap("Refresh");
    hub.RunFor(1);
    const auto read = [&](const std::string& key) {
        hub.Tap("Read");
        hub.Type("keyInput", key);
        hub.Tap("Get");
        return hub.TextOf("valueText");
    };
    EXPECT_EQ(read("sea"), "blue");
    hub.Tap("Change");
    hub.Type("customValueKeyInput", "sea");
    hub.Type("CustomValueInput", "green");
    hub.Tap("Set");
    EXPECT_EQ(hub.TextOf("customValueKeyInput"), "");
    EXPECT_EQ(read("sea"), "green");
    EXPECT_EQ(read("sky"), "Value not found");
}

TEST_F(DevelopersTest, ChooseWhereTheRemoteConfigurationComesFromAndGoOnInTheLaunchpad) {
    OpenMenu();
    hub.family.Configure("sea", R"("blue")");
    hub.Tap("Change");
    hub.Tap("environmentDropdown");
    hub.RunFor(0.5f);
    hub.Tap("QA");
    hub.RunFor(1);
    EXPECT_EQ(hub.Manager().SplitToolService->GetSplitToolString("sea"), "blue");
    hub.Tap("Close");
    EXPECT_TRUE(hub.Reaches("TovariFamilyLaunchpad"));
}

TEST_F(DevelopersTest, MakeALoginOneOfAnEarlierReleaseWithALinkInTheirOwnBuild) {
    const auto losesSecret = [&] {
        Application::LinkOpened()("duzavur://x?DeleteDeviceSecret=1");
        hub.RunFor(2);
        EXPECT_EQ(Application::IsQuitting(), hub.Manager().Session->DeviceSecret().IsEmpty());
        return Application::IsQuitting();
    };
    EXPECT_FALSE(losesSecret());
    hub.AddResource("BuildEnv.json", R"({"BUILD_PRODUCT_ID": "duzavur-dev", "BUILD_VERSION": "1"})");
    framework::BuildEnv::Refresh();
    hub.servers.Spoil({.where = "token"});
    EXPECT_FALSE(losesSecret());
    hub.TakeErrors();
    EXPECT_TRUE(losesSecret());
}

TEST_F(DevelopersTest, TakeTheHubBackToItsFirstStartUnlessTheLogoutFails) {
    Preferences::SetString("saved-locale", "fr");
    hub.saves[hub.Await(hub.Manager().ProfileManager->SynchronizedCreate("Mira", {}))->Id()] = "Won by Mira";
    OpenMenu();
    hub.Tap("Reset");
    hub.servers.Spoil({.kind = standin::Fault::Kind::Gone, .where = "revoke", .times = 2});
    hub.Tap("Clear");
    ASSERT_TRUE(hub.RunUntil([&] { return hub.Sees("UserChoiceDialog"); }));
    EXPECT_TRUE(Preferences::HasKey("saved-locale"));
    EXPECT_THAT(hub.saves, SizeIs(1));
    hub.RunFor(1);
    hub.Tap("UserChoiceDialog/Ok");
    hub.RunFor(1);
    hub.TakeErrors();

    const auto before = hub.Manager().LoginAccessController->CurrentUserID();
    hub.Tap("Clear");
    ASSERT_TRUE(hub.Reaches("OnboardingProfile"));
    EXPECT_FALSE(Preferences::HasKey("saved-locale"));
    EXPECT_THAT(hub.saves, IsEmpty());
    EXPECT_NE(hub.Manager().LoginAccessController->CurrentUserID(), before);
}

TEST(OfflineDevelopersTest, LeaveNoChildAndNoProgressBehind) {
    test::HubProgram hub;
    hub.Start();
    ASSERT_TRUE(hub.Reaches("OnboardingProfile"));
    auto& children = *hub.Manager().ProfileManager;
    for (const char* name : {"Mira", "Emil"}) {
        hub.saves[hub.Await(children.SynchronizedCreate(name, {}))->Id()] = std::string("Won by ") + name;
    }
    hub.saves["auto"] = "Won by nobody";
    hub.Manager().GoToDebug();
    ASSERT_TRUE(hub.Reaches("TovariFamilyDebugMenu"));
    hub.RunFor(1);
    hub.Tap("Reset");
    hub.Tap("Clear");
    ASSERT_TRUE(hub.Reaches("OnboardingProfile"));
    EXPECT_THAT(hub.saves, IsEmpty());
    EXPECT_THAT(hub.Await(children.Synchronize({})), IsEmpty());
    EXPECT_EQ(children.Count(), 0);
}

TEST_F(DevelopersTest, FindTheMenuUnderOneNickname) {
    ui::Mount(
        framework::kit::ScreenLayer(
            "Canvas",
            {framework::kit::RoundButton("Bug", framework::kit::Tone::Paper, "Icons/Report").With<DebugOpener>()}),
        Scenes::Active());
    const auto opens = [&](const std::string& nickname) {
        hub.Manager().ProfileManager->ClearKeepingSaves();
        hub.Manager().ProfileManager->AddAndSelect(std::make_shared<Profile>("1", nickname));
        hub.RunFrames(2);
        return hub.Sees("Bug");
    };
    EXPECT_FALSE(hub.Sees("Bug"));
    EXPECT_FALSE(opens("qzpv"));
    EXPECT_TRUE(opens("Qzpv"));
    hub.RunFor(0.5f);
    hub.Tap("Bug");
    EXPECT_TRUE(hub.Reaches("TovariFamilyDebugMenu"));
}

// Before there is a hub, so in a start of its own.
TEST(TestConfiguration, StartsTheHubWithOrWithoutWhatIsSaved) {
    test::HubProgram hub;
    hub.Start();
    ASSERT_TRUE(hub.Reaches("OnboardingProfile"));
    hub.Await(hub.Manager().ProfileManager->SynchronizedCreate("Mira", {}));
    const auto startWith = [&](std::vector<std::string> choices) {
        choices.insert(choices.end(), {"backendDomains", "stub", "profileSynchronizationModes", "Local"});
        hub.Restart();
        Scenes::Load("TovariFamilyTestConfiguration");
        hub.RunFor(0.5f);
        for (const std::string& choice : choices) {
            hub.Tap(choice);
            hub.RunFor(0.5f);
        }
        hub.Tap("startButton");
    };

    startWith({});
    EXPECT_TRUE(hub.Reaches("TovariFamilyIslandsOverview"));
    startWith({"clearDataToggle"});
    EXPECT_TRUE(hub.Reaches("OnboardingProfile"));
}

}  // namespace
