// How a family that is new to the hub sets out.

#include <gmock/gmock.h>

#include "hub/core/Session.h"
#include "hub/screens/profiles/ProfileCreateSceneView.h"
#include "hub/support/HubProgram.h"
#include "hub/tokens/ILoginAccessController.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace {

using namespace engine;
using test::HubProgram;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr char kOnboarding[] = "OnboardingProfile";
constexpr char kIslands[] = "TovariFamilyIslandsOverview";

class OnboardingTest : public testing::Test {
protected:
    OnboardingTest() : hub(HubProgram::Servers::Family) {
        hub.Start();
        EXPECT_TRUE(hub.Reaches(kOnboarding));
        hub.RunFor(0.5f);
    }

    HubProgram hub;
};

TEST_F(OnboardingTest, TenTapsMakeOneChildAndOneJourney) {
    int arrivals = 0;
    Scenes::SceneLoaded().Add(hub, [&](const std::string& scene) { arrivals += scene == kIslands; });
    const Vector2 next = CanvasRect::Of(*SceneObject::Find("Welcome/Next")).Pen().Bounds().Center();
    for (int i = 0; i < 10; ++i) hub.Finger().Tap(next);
    hub.RunFinger();
    ASSERT_TRUE(hub.Reaches(kIslands));
    hub.RunFor(2);
    EXPECT_EQ(arrivals, 1);
    EXPECT_EQ(hub.Manager().ProfileManager->Count(), 1);
}

TEST_F(OnboardingTest, WhereTheFirstChildFailsTheParentCreatesIt) {
    hub.servers.Spoil({.status = 503, .times = 0});
    hub.Tap("Welcome/Next");
    ASSERT_TRUE(hub.RunUntil([this] { return hub.Sees("UserChoiceDialog"); }));
    hub.servers.ClearFaults();
    hub.RunFor(0.5f);
    hub.Tap("UserChoiceDialog/Ok");
    ASSERT_TRUE(hub.RunUntil([this] { return hub.Sees("CreateProfile/Skip"); }));
    EXPECT_FALSE(hub.TakeErrors().empty());
    hub.RunFor(1);
    hub.Tap("CreateProfile/Skip");
    ASSERT_TRUE(hub.Reaches(kIslands));
    EXPECT_FALSE(Scenes::Find(hub::ProfileCreateSceneView::kScene));
    EXPECT_EQ(hub.Manager().ProfileManager->Count(), 1);
}

TEST_F(OnboardingTest, WhoeverMakesNoChildAfterALoginIsOnTheIslands) {
    Scenes::Load("TovariFamilyLoginMenu");
    hub.RunFrames(2);
    hub.Manager().Session->Data.userData->user->username = "noor";
    hub.Manager().GoToGame(true);
    ASSERT_TRUE(hub.RunUntil([this] { return hub.Sees("CreateProfile/Back"); }));
    hub.Tap("CreateProfile/Back");
    EXPECT_TRUE(hub.Reaches(kIslands));
}

TEST_F(OnboardingTest, ThePagesForParentsOpenBehindTheGate) {
    std::vector<std::string> pages;
    Application::UrlOpened().Add(hub, [&](const std::string& page) { pages.push_back(page); });
    hub.Tap("Welcome/Terms");
    hub.RunFor(0.5f);
    EXPECT_THAT(pages, IsEmpty());
    hub.Type("1980");
    hub.RunFor(0.5f);
    EXPECT_THAT(pages, ElementsAre("https://tovari.example/terms-and-conditions/?lang=en"));
}

TEST_F(OnboardingTest, AParentWhoDoesNotLogInIsBackWhereTheyWere) {
    hub.Tap("Welcome/Login");
    ASSERT_TRUE(hub.Reaches("TovariFamilyLoginMenu"));
    ASSERT_TRUE(hub.RunUntil([this] { return hub.Sees("Cancel") || hub.Sees("Welcome/Next"); }, 60));
    if (hub.Sees("Cancel")) hub.Tap("Cancel");
    EXPECT_TRUE(hub.Reaches(kOnboarding));
}

}  // namespace
