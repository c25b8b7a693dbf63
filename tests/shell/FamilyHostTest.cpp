// The game in the family hub: who plays, in which language, and who makes room for whom.

#include <gmock/gmock.h>

#include "engine/canvas/Probe.h"
#include "framework/settings/Deployment.h"
#include "gui/app/AppStatusManager.h"
#include "gui/app/IAppContextServiceLayer.h"
#include "hub/core/SettingsActionManager.h"
#include "hub/core/TovariFamilyManager.h"
#include "profiles/sessions/ProfileSessionManager.h"
#include "profiles/sync/ISyncProfileManager.h"
#include "shell/hosts/FamilyCommands.h"
#include "shell/root/StorageUtility.h"
#include "shell/support/FamilyDay.h"
#include "shell/support/MenuApp.h"
#include "shell/title/IntroMenu.h"

namespace test {
namespace {

using namespace engine;

class FamilyHost : public testing::Test {
protected:
    FamilyHost() { Start(); }

    // The deployment has to be set before the app starts, as it chooses the host. This is apart
    // from the constructor so that a test can call it again after Restart.
    void Start() {
        framework::Deployment::Use(R"({"AppContextScriptableInstaller": {"serviceLayer": "family"}})");
        app.Start("");
    }
    static hub::TovariFamilyManager& Hub() { return *hub::TovariFamilyManager::Instance(); }
    // Makes the child through the manager instead of the screens. The child is made current before
    // GoToGame, for the game that opens is played by the current child.
    void LetPlay(const std::string& name) {
        app.ArriveIn("OnboardingProfile");
        const auto child = app.Await(Hub().ProfileManager->SynchronizedCreate(name, {}));
        Hub().ProfileManager->SetCurrent(child);
        Hub().GoToGame(true);
        app.ArriveIn("Intro");
    }

    MenuApp app;
};

TEST_F(FamilyHost, HasTheGamePlayedByAChildOfTheFamily) {
    LetPlay("Mira");
    // The hub's id of the child also names the game's save file, which has to exist once the game
    // has been left.
    const std::string id = Hub().ProfileManager->Current()->Id();
    EXPECT_EQ(app.Resolve<profiles::IProfile>().Nickname(), "Mira");
    const auto& layer = app.Resolve<gui::IAppContextServiceLayer>();
    EXPECT_EQ(layer.Type(), gui::ServiceLayer::Tovari);
    EXPECT_TRUE(layer.CanShowParentArea() && !layer.CanShowQuitButton() && !layer.CanShowOptionsMenu());
    // It leads straight there.
    EXPECT_EQ(app.TextOf("Extras/Title"), "Practice");

    gui::AppContextLayerHelper::implementation->GoToParentArea();
    app.ArriveIn("TovariFamilyGameMenu");
    EXPECT_TRUE(std::filesystem::exists(shell::StorageUtility::GetProfileSavePath(id)));
}

// The play is paused for it.
TEST_F(FamilyHost, HasTheGameLoadedAnewWithTheSameChildWhenAnotherDeviceHasANewerSave) {
    LetPlay("Mira");
    const profiles::ProfileSessionPtr session = Hub().ProfileSessionManager->GetCurrent();
    session->PlaySession()->Pause();
    // Await returns when the reload is done, so the scene and the profile asked for below are
    // those of the game loaded anew.
    app.Await(session->Reload());
    EXPECT_EQ(app.SceneName(), "Intro");
    EXPECT_EQ(app.Resolve<profiles::IProfile>().Nickname(), "Mira");
}

TEST_F(FamilyHost, ChoosesTheLanguageOfTheGame) {
    app.ArriveIn("OnboardingProfile");
    const auto& game = app.Resolve<gui::AppStatusManager>();
    EXPECT_EQ(game.GetCurrentLanguage(), gui::Language::English);
    Hub().SettingsActionManager().ChangeLocale(false, "fr");
    EXPECT_EQ(game.GetCurrentLanguage(), gui::Language::French);

    app.Restart();
    Start();
    app.ArriveIn("OnboardingProfile");
    // Resolved again, as the reference from above belongs to the run before Restart; that it is
    // still French shows that the choice was kept.
    EXPECT_EQ(app.Resolve<gui::AppStatusManager>().GetCurrentLanguage(), gui::Language::French);
    Hub().SettingsActionManager().ChangeLocale(true, "en");
    EXPECT_EQ(app.Resolve<gui::AppStatusManager>().GetCurrentLanguage(), gui::Language::English);
}

TEST_F(FamilyHost, AsksForTheYearOfBirthAlsoAfterAQuickSecondClick) {
    LetPlay("Mira");
    Hub().GoToIslandsOverview();
    app.ArriveIn("TovariFamilyIslandsOverview");
    // Aimed once, before the first tap can open something over the cogwheel, so that both taps
    // land on the same spot.
    const Vector2 cogwheel = Probe::Aim("Safe/Settings");
    for (int clicks = 0; clicks < 2; ++clicks) app.Tap(cogwheel);
    app.RunFor(0.5f);
    app.Type("1980");
    EXPECT_TRUE(app.RunUntilScene("TovariSettingsPage"));
}

TEST_F(FamilyHost, SendsTheGameToItsTitleBeforeAScreenOfTheHubOpensOverIt) {
    LetPlay("Mira");
    app.Tap("Buttons/Play");
    app.ArriveIn("IntroLevel1");
    app.Await(Hub().ShowUIModal(this));
    EXPECT_EQ(app.SceneName(), "Intro");
    EXPECT_TRUE(shell::IntroMenu::DisableGUI);
    app.Await(Hub().CloseUIModal(this));
    EXPECT_FALSE(shell::IntroMenu::DisableGUI);

    // Outside the game there is no title to return to, so the screen opens over the launchpad and
    // the scene stays.
    Hub().GoToLaunchpadMenu(false);
    app.ArriveIn("TovariFamilyLaunchpad");
    app.Await(Hub().ShowUIModal(this));
    EXPECT_EQ(app.SceneName(), "TovariFamilyLaunchpad");
}

// A link from support opens a sheet of the hub at any time.
TEST_F(FamilyHost, IsAtItsTitleUnderAScreenOfTheHubWheneverThatIsAskedFor) {
    constexpr int kFramesOfAChange = 60;
    LetPlay("Mira");
    // Each round opens the hub's screen one frame later after the tap, from 0 to 59, to meet the
    // scene change at its various stages.
    for (int frames = 0; frames < kFramesOfAChange; ++frames) {
        SCOPED_TRACE(frames);
        app.Tap("Buttons/Play");
        app.RunFrames(frames);
        app.Await(Hub().ShowUIModal(this));
        EXPECT_EQ(app.SceneName(), "Intro");
        // A change already under way might still arrive late; two seconds give it time to show.
        app.RunFor(2);
        EXPECT_EQ(app.SceneName(), "Intro");
        app.Await(Hub().CloseUIModal(this));
    }
}

TEST(SceneLoader, LeadsStraightOn) {
    // Both scenes come before the app, which starts in the Doorway and has to find them.
    const SceneEntry room{"Room", [](Scene&) {}};
    const SceneEntry doorway{
        "Doorway", [](Scene& scene) {
            scene.CreateObject("Loader").AddComponent<shell::SceneLoader>(framework::SceneField("Room"));
        }};
    TestApp app{"Doorway"};
    EXPECT_TRUE(app.RunUntilScene("Room"));
}

// A creation outlives its screen, and waits for services that go with the program.
TEST(FamilyAtItsEnd, MayCloseTheProgramWhileAChildIsMade) {
    using enum standin::Fault::Kind;
    constexpr std::size_t kRequests = 12;
    // Each round picks another request after the tap on Skip to go unanswered, from the first to
    // the twelfth, and ends the program while the creation may still wait for it.
    for (std::size_t silent = 0; silent < kRequests; ++silent) {
        FamilyDay day;
        day.GoTo("OnboardingProfile", {});
        // The count of requests so far is the index of the next one, so this refuses just the
        // coming request.
        day.Spoil(day.requests.size(), {.kind = Status, .status = 503});
        day.GoTo("CreateProfileScene", {"Welcome/Next", "UserChoiceDialog/Ok"});
        day.RunFor(1);
        day.Spoil(day.requests.size() + silent, {.kind = Stall});
        day.Tap("Skip");
        day.RunFor(2);
        // The spoiled requests may have logged errors, which are expected and so taken out before
        // the program ends.
        day.TakeErrors();
        day.ComeBackLater();
    }
}

}  // namespace
}  // namespace test
