// Who plays: the menu behind the game, the one over it, and the sheet that both show.

#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Focus.h"
#include "engine/canvas/Node.h"
#include "engine/core/Strings.h"
#include "engine/graphics/Texture.h"
#include "engine/web/WebRequest.h"
#include "hub/core/BackendSettings.h"
#include "hub/core/HubTexts.h"
#include "hub/core/Session.h"
#include "hub/profiles/ProfileExtensions.h"
#include "hub/screens/gameprofiles/GameProfileManagementViewController.h"
#include "hub/screens/gameprofiles/ProfileManagementTestInstaller.h"
#include "hub/service/InternetReachabilityProvider.h"
#include "hub/service/TovariFamilyServiceStub.h"
#include "hub/support/HubProgram.h"
#include "hub/tokens/ILoginAccessController.h"
#include "profiles/sessions/ProfileSessionManager.h"

namespace {

using namespace engine;
using namespace engine::ui;
using namespace hub;
using profiles::ProfilePtr;
using test::HubProgram;

// Plays through choosing and managing children in a running hub: the menu behind the game, the
// quick menu over it, and the profile sheet alone on a stage. SetUp starts the program and waits
// for onboarding. Play then creates the children and enters the game, and a test opens a menu and
// taps objects by their path. gamesStarted counts loads of the Game scene and is reset at the end
// of Play, so that a test sees just the starts that follow. The sheet's tests skip Play, get their
// family from an installer and read launched instead.
constexpr char kGame[] = "Game";
constexpr char kQuickMenu[] = "TovariFamilyQuickGameMenu";

class GameProfilesTest : public testing::Test {
protected:
    explicit GameProfilesTest(HubProgram::Servers servers = HubProgram::Servers::Offline) : hub(servers) {}

    void SetUp() override {
        hub.Start();
        ASSERT_TRUE(hub.Reaches("OnboardingProfile"));
        // The comparison adds 1 for the Game scene and 0 for other scenes.
        Scenes::SceneLoaded().Add(hub, [this](const std::string& scene) { gamesStarted += scene == kGame; });
    }

    // The first of them plays.
    void Play(const std::vector<std::string>& names) {
        // Each creation is awaited before the next, so the children stand in the order of names
        // and front() below is the first name.
        for (const std::string& name : names) hub.Await(Children().SynchronizedCreate(name, {}));
        Children().SetCurrent(ProfilePtr(Children().Profiles().front()));
        hub.Await(hub.Manager().GoToGame(true));
        hub.RunFor(2);
        // Going to the game above has already been counted, and that start is not what the tests
        // ask about.
        gamesStarted = 0;
    }
    // Stops at the gate for parents, which the caller must answer by typing a year or close. A
    // failed ASSERT here leaves this helper but not the test that called it.
    void OpenGameMenu() {
        hub.Manager().GoToProfileMenu();
        ASSERT_TRUE(hub.RunUntil([this] { return hub.Sees("ParentsGateDialog"); }));
        hub.RunFor(0.5f);
    }
    // Call it before the menu opens. The tests that look for the account's buttons do so, while
    // the one that leaves it out expects none.
    void HaveServers() { hub.Manager().BackendSettings().backendEnvironment = BackendEnvironment::production; }
    // It asks twice.
    void SkipTheLogin() {
        for (const char* dialog : {"AuthenticationChoicesDialog/Skip", "AuthenticationBenefitsDialog/Skip"}) {
            ASSERT_TRUE(hub.RunUntil([&] { return hub.Sees(dialog); })) << dialog;
            hub.RunFor(0.5f);
            hub.Tap(dialog);
        }
    }
    // Pretends that the program went to the background and returned. The frames between let the
    // pause take effect, and the two seconds leave time for a menu to appear.
    void ComeBackToTheProgram() {
        Application::PauseChanged()(true);
        hub.RunFrames(3);
        Application::PauseChanged()(false);
        hub.RunFor(2);
    }
    // Checks that an impatient child sets off one action. The place is worked out once, before the
    // first tap, so later taps hit the same spot even when the button has moved or gone. The taps
    // are queued and RunFinger plays them.
    void TapTenTimes(const std::string& path) {
        const Vector2 place = CanvasRect::Of(*SceneObject::Find(path)).Pen().Bounds().Center();
        for (int i = 0; i < 10; ++i) hub.Finger().Tap(place);
        hub.RunFinger();
    }
    // Asks the session, not the list of children, so it tells whose session is running.
    std::string WhoPlays() { return hub.Manager().ProfileSessionManager->GetCurrent()->Profile()->Nickname(); }
    profiles::ISyncProfileManager& Children() { return *hub.Manager().ProfileManager; }

    HubProgram hub;
    int gamesStarted = 0;
};

// --- Behind the game

TEST_F(GameProfilesTest, AParentChoosesWhoPlaysNextAndTheGameStartsOnce) {
    Play({"Ada", "Emil"});
    OpenGameMenu();
    hub.Type("1980");
    // Emil was created second and so stands in the second slot.
    ASSERT_TRUE(hub.RunUntil([this] { return hub.Sees("List/Slot2/Emil"); }));
    hub.RunFor(0.5f);
    TapTenTimes("Emil");
    ASSERT_TRUE(hub.Reaches(kGame));
    hub.RunFor(2);
    EXPECT_EQ(WhoPlays(), "Emil");
    // Ten taps on Emil, one start.
    EXPECT_EQ(gamesStarted, 1);
}

TEST_F(GameProfilesTest, EachChildIsKnownByItsPicture) {
    Play({"Ada", "Emil"});
    SetAvatar(*Children().Profiles().front(), "robot");
    SetAvatar(*Children().Profiles().back(), "unicorn");
    OpenGameMenu();
    hub.Type("1980");
    ASSERT_TRUE(hub.RunUntil([this] { return hub.Sees("List/Slot2/Emil"); }));
    const auto pictureOf = [](const char* path) {
        return ui::Node::Get<Picture>(*SceneObject::Find(path)).GetTexture()->Name();
    };
    EXPECT_EQ(pictureOf("Ada/Avatar"), "robot");
    // Emil was given "unicorn" and is still expected to show the default picture: an avatar
    // without a picture of its own must not leave a gap.
    EXPECT_EQ(pictureOf("Emil/Avatar"), "default");
}

TEST_F(GameProfilesTest, AnOnlyChildPlaysWithoutAChoice) {
    Play({"Ada"});
    OpenGameMenu();
    hub.Type("1980");
    // No list is waited for or tapped: with one child the right year leads straight into the game.
    ASSERT_TRUE(hub.Reaches(kGame));
    hub.RunFor(2);
    EXPECT_EQ(gamesStarted, 1);
}

TEST_F(GameProfilesTest, WhoeverClosesTheGateIsBackInTheGame) {
    Play({"Ada", "Emil"});
    OpenGameMenu();
    hub.Tap("ParentsGateDialog/Close");
    ASSERT_TRUE(hub.Reaches(kGame));
    // Closing the gate must not change who plays, and Play made Ada the current child.
    EXPECT_EQ(WhoPlays(), "Ada");
}

TEST_F(GameProfilesTest, AnAnonymousFamilyMayLogInFirst) {
    Play({"Ada", "Emil"});
    // With this user name the family counts as anonymous. It has to be set before the menu opens,
    // so that the offers to log in come after the gate.
    hub.Manager().Session->Data.userData->user->username = "stub_user_1";
    OpenGameMenu();
    hub.Type("1980");
    SkipTheLogin();
    EXPECT_TRUE(hub.Reaches("TovariFamilyIslandsOverview"));
}

TEST_F(GameProfilesTest, AParentWhoHasLoggedOutMayPlayOnWithoutAnAccount) {
    Play({"Ada", "Emil"});
    HaveServers();
    OpenGameMenu();
    hub.Type("1980");
    ASSERT_TRUE(hub.RunUntil([this] { return hub.Sees("Account/Logout"); }));
    // The buttons still act once.
    hub.Await(Scenes::FindComponent<GameProfileManagementViewController>()->Refresh({}));
    hub.RunFor(1);
    TapTenTimes("Logout");
    hub.RunFor(0.5f);
    EXPECT_THAT(hub.TextOf("UserChoiceDialog/Message"), testing::HasSubstr("parent@example.com"));
    hub.Tap("UserChoiceDialog/Cancel");
    hub.RunFor(0.5f);
    // One Cancel must be enough. Had the taps opened a second dialog, it would be in sight here.
    ASSERT_FALSE(hub.Sees("UserChoiceDialog"));
    hub.Tap("Logout");
    hub.RunFor(0.5f);
    hub.Tap("UserChoiceDialog/Ok");
    // After the logout the program offers the login in the same two steps as to an anonymous
    // family, and skipping both leads on to the game.
    SkipTheLogin();
    EXPECT_TRUE(hub.Reaches(kGame));
}

TEST_F(GameProfilesTest, OfflineThereIsNoAccountToLeaveOrToDelete) {
    Play({"Ada", "Emil"});
    OpenGameMenu();
    hub.Type("1980");
    ASSERT_TRUE(hub.RunUntil([this] { return hub.Sees("List"); }));
    hub.RunFor(2);
    EXPECT_FALSE(hub.Sees("Account/Logout") || hub.Sees("Account/Delete"));
}

TEST_F(GameProfilesTest, DeletingTheAccountIsUpToAPageInTheBrowser) {
    Play({"Ada", "Emil"});
    HaveServers();
    std::vector<std::string> pages;
    Application::UrlOpened().Add(hub, [&](const std::string& page) { pages.push_back(page); });
    OpenGameMenu();
    hub.Type("1980");
    ASSERT_TRUE(hub.RunUntil([this] { return hub.Sees("Account/Delete"); }));
    hub.RunFor(0.5f);
    hub.Tap("Account/Delete");
    EXPECT_THAT(pages, testing::ElementsAre(testing::HasSubstr("delete-account")));
    // Opening the page also ends the program.
    EXPECT_TRUE(Application::IsQuitting());
}

TEST_F(GameProfilesTest, OnlyAnAccountThatHasGoneIsLoggedOutByItself) {
    // Its email request fails with whatever failure holds at that moment, so one object can play
    // both a slow server and a vanished account.
    struct Service : TovariFamilyServiceStub {
        Stream<std::string> GetEmail() override { return Stream<std::string>::Fail(failure); }
        WebError failure = WebError::TimedOut();
    };
    const auto service = std::make_shared<Service>();
    // The exchange puts the failing service in place and hands the former one to Foundations
    // instead of dropping it.
    hub.Manager().Foundations.push_back(std::exchange(hub.Manager().Service, service));
    auto& panel = SceneObject::Create("Panel").AddComponent<TovariAccountManagementViewController>();
    hub.Await(panel.CheckAccount());
    // A timeout says nothing about the account, so the parent stays logged in and the failure is
    // merely logged as one error.
    EXPECT_TRUE(hub.Manager().LoginAccessController->LoggedIn());
    EXPECT_EQ(hub.TakeErrors().size(), 1);
    // Unauthorized is the answer that does end the login.
    service->failure = {WebError::Kind::Status, "gone", {.status = HttpStatusCode::Unauthorized}};
    hub.Await(panel.CheckAccount());
    EXPECT_FALSE(hub.Manager().LoginAccessController->LoggedIn());
}

TEST_F(GameProfilesTest, ALogoutWaitsForTheInternetOrLeavesTheProgram) {
    Play({"Ada", "Emil"});
    HaveServers();
    OpenGameMenu();
    hub.Type("1980");
    ASSERT_TRUE(hub.RunUntil([this] { return hub.Sees("Account/Logout"); }));
    hub.RunFor(0.5f);
    // Replaced after the menu has opened, so that the Logout button is there to tap and the
    // connection is missing just for the logout itself.
    hub.Manager().InternetReachabilityProvider = std::make_shared<InternetReachabilityProvider>([] { return false; });
    hub.Tap("Logout");
    // The first Ok confirms the logout. The second answers the missing connection with another
    // try, which fails the same way, so the same title comes twice. The third Ok tries again and
    // leaves one more dialog for the Cancel below.
    for (const char* title : {"Log out", "No internet connection", "No internet connection"}) {
        ASSERT_TRUE(hub.RunUntil([&] { return hub.Sees("UserChoiceDialog"); }));
        hub.RunFor(1);
        ASSERT_EQ(hub.TextOf("UserChoiceDialog/Title"), title);
        hub.Tap("UserChoiceDialog/Ok");
        hub.RunFor(1);
    }
    EXPECT_FALSE(Application::IsQuitting());
    hub.Tap("UserChoiceDialog/Cancel");
    // Giving up the logout quits the program, within one second.
    EXPECT_TRUE(hub.RunUntil([] { return Application::IsQuitting(); }, 1));
    // Takes whatever errors the failed tries have logged. The test claims nothing about them.
    hub.TakeErrors();
}

// --- Over the game

TEST_F(GameProfilesTest, ComingBackAsksWhoPlaysAndOnlyAnotherChildStartsTheGameAnew) {
    Play({"Ada", "Emil"});
    // Ada is already playing, so choosing her must do the same as going back: close the menu and
    // leave the running game alone.
    for (const char* way : {"GoBack", "Ada"}) {
        ComeBackToTheProgram();
        // The second return finds the menu already open. It must not stack another one, which
        // would still be there after the taps.
        ComeBackToTheProgram();
        ASSERT_TRUE(hub.Sees("List/Slot1/Ada")) << way;
        EXPECT_FALSE(hub.Sees("Account/Logout"));
        // While the menu counts as a dialog in front, Escape stays with it.
        EXPECT_TRUE(IsDialogInFront()) << "Escape would reach the game";
        TapTenTimes(way);
        hub.RunFor(1);
        EXPECT_FALSE(Scenes::Find(kQuickMenu)) << way;
        EXPECT_EQ(gamesStarted, 0) << way;
    }
    ComeBackToTheProgram();
    TapTenTimes("Emil");
    hub.RunFor(3);
    EXPECT_FALSE(Scenes::Find(kQuickMenu));
    EXPECT_EQ(WhoPlays(), "Emil");
    // Both rounds above started nothing, so this 1 belongs to Emil alone.
    EXPECT_EQ(gamesStarted, 1);
}

TEST_F(GameProfilesTest, AMenuThatIsLeftInTheMiddleOfItsWorkDoesNoMore) {
    Play({"Ada", "Emil"});
    Scenes::Load(kQuickMenu);
    // Short enough that the menu is still at work, which the spinner proves.
    hub.RunFor(0.3f);
    EXPECT_TRUE(hub.Sees("Middle/Spinner"));
    // Leaves in the middle of that work. Anything the menu still did later would show in who plays
    // or in gamesStarted.
    Scenes::Load("Game");
    hub.RunFor(3);

    Scenes::Load(kQuickMenu);
    hub.RunFor(4);
    hub.Tap("Create");
    hub.RunFor(2);
    hub.Type("Nickname", "Noor");
    hub.RunFrames();
    hub.Tap("Save");
    hub.RunFor(0.3f);
    EXPECT_TRUE(hub.Sees("SpinnerSmall"));
    // Leaves again, this time while the new child is being saved.
    Scenes::Load("Game");
    hub.RunFor(3);
    // Noor may not become the current child once her menu has gone.
    EXPECT_EQ(Children().Current()->Nickname(), "Ada");
    // The two loads of "Game" in this test. A third would come from a menu that went on working
    // after it was left.
    EXPECT_EQ(gamesStarted, 2);
}

TEST_F(GameProfilesTest, NobodyIsAskedWhereThereIsNoChoiceOrNoGame) {
    Play({"Ada"});
    ComeBackToTheProgram();
    EXPECT_FALSE(Scenes::Find(kQuickMenu)) << "an only child";
    // From here there is a choice, so an only child no longer explains a missing menu.
    hub.Await(Children().SynchronizedCreate("Emil", {}));
    // The focus goes and returns without a pause, and that alone must not ask who plays.
    Application::FocusChanged()(false);
    Application::FocusChanged()(true);
    hub.RunFor(1);
    EXPECT_FALSE(Scenes::Find(kQuickMenu)) << "another window was in front";
    // Neither of these scenes is the game, so coming back to them asks nothing either.
    for (const char* scene : {"TovariFamilyLaunchpad", "TovariSettingsPage"}) {
        Scenes::Load(scene);
        hub.RunFor(1);
        ComeBackToTheProgram();
        EXPECT_FALSE(Scenes::Find(kQuickMenu)) << scene;
    }
}

// The same fixture, with servers for the family in place of the offline default.
struct GameProfilesOnlineTest : GameProfilesTest {
    GameProfilesOnlineTest() : GameProfilesTest(HubProgram::Servers::Family) {}
};

TEST_F(GameProfilesOnlineTest, AChildWhomTheServerRefusesLeavesTheOthersToChooseFrom) {
    Play({"Ada", "Emil"});
    ComeBackToTheProgram();
    hub.Tap("Create");
    hub.RunFor(2);
    hub.Type("Nickname", "Noor");
    hub.RunFrames();
    // Set after the form is filled in and before Save, so that the refusal meets the creation of
    // the child.
    hub.servers.Spoil({.status = 503, .times = 0});
    hub.Tap("Save");
    ASSERT_TRUE(hub.RunUntil([this] { return hub.Sees("UserChoiceDialog"); }));
    hub.RunFor(0.5f);
    EXPECT_EQ(hub.TextOf("UserChoiceDialog/Title"), "Something went wrong");
    hub.Tap("UserChoiceDialog/Ok");
    hub.RunFor(0.5f);
    // The refusal must be logged as well as shown to the user.
    EXPECT_FALSE(hub.TakeErrors().empty());
    // The menu has to remain usable after the failure. Ada already plays, so choosing her closes
    // it without a new start.
    hub.Tap("Ada");
    hub.RunFor(1);
    EXPECT_FALSE(Scenes::Find(kQuickMenu));
    EXPECT_EQ(gamesStarted, 0);
    // Clears what was logged after the first TakeErrors.
    hub.TakeErrors();
}

// --- The sheet, with a family of its own

class GameProfileSheetTest : public GameProfilesTest {
protected:
    // Builds the sheet on a stage of its own with one child per name. A child called "Off" is put
    // in disabled. With isKept the installer's testPersistence is set, and a later Open can find
    // the same family again.
    void Open(const std::vector<std::string>& names, bool isKept = false) {
        const Node sheet = Embed<GameProfileManagementViewController>("Profiles")
                               .Into(controller)
                               .With<ProfileManagementTestInstaller>()
                               .Set<ProfileManagementTestInstaller>([&](auto& installer) {
                                   installer.testPersistence = isKept;
                                   for (const std::string& name : names) {
                                       const auto child = std::make_shared<profiles::Profile>(name, name);
                                       installer.profiles.push_back({.enabled = name != "Off", .profile = child});
                                   }
                               });
        // The callback borrows sheet by reference, so the scene must be built before Open returns.
        // The load and the two frames below see to that.
        const SceneEntry stage{"Stage", [&](Scene& scene) {
                                   UseHubTexts(scene);
                                   Mount(Layer("Screen", 0, {sheet}), scene);
                               }};
        Scenes::Load("Stage");
        hub.RunFrames(2);
        // Connected before Refresh, so a launch during the refresh would be noted too. Each name
        // is followed by a space, which makes two launches visible as two words.
        controller->OnProfileLaunched.Add(hub,
                                          [this](const ProfilePtr& child) { launched += child->Nickname() + " "; });
        Refresh();
    }
    // Waits for the sheet to fill itself, then gives it time to settle. Needs controller, which
    // Open sets.
    void Refresh() {
        hub.Await(controller->Refresh({}));
        hub.RunFor(2);
    }

    Ref<GameProfileManagementViewController> controller;
    std::string launched;
};

TEST_F(GameProfileSheetTest, TheNextFreeSlotLeadsToAnotherChildUntilTheFamilyIsFull) {
    Open({"Ada", "Emil", "Noor", "Mira", "Off"});
    // Four children are enabled and "Off" takes no slot, so the fifth slot is the free one.
    EXPECT_TRUE(hub.Sees("Slot5/Create"));
    controller->Manager->Remove(ProfilePtr(controller->Manager->Profiles().front()));
    hub.RunFrames(2);
    // Without Ada the others move up: Emil to slot 1, Noor to 2, Mira to 3, and the free slot
    // becomes the fourth.
    EXPECT_TRUE(hub.Sees("Slot1/Emil"));
    EXPECT_TRUE(hub.Sees("Slot4/Create"));
    EXPECT_FALSE(hub.Sees("Slot5/Create"));
    hub.Tap("Create");
    hub.RunFor(2);
    hub.Type("Nickname", "Zoë");
    TapTenTimes("Save");
    hub.RunFor(1);
    // Four enabled children less Ada plus Zoë. Ten taps on Save created one child, and the
    // disabled one is not counted.
    EXPECT_EQ(controller->Manager->Count(), 4);
    EXPECT_EQ(launched, "Zoë ");

    Open({"Ada", "Emil", "Noor", "Mira", "Tomas"});
    // Five children fill the five slots, so there is nowhere left to create another.
    EXPECT_FALSE(hub.Sees("Create"));
}

TEST_F(GameProfileSheetTest, AFamilyWithoutChildrenNamesItsFirst) {
    Open({});
    EXPECT_TRUE(hub.Sees("First"));
    // With no child to return to, Cancel must still leave the field for a name in sight.
    hub.Tap("Cancel");
    hub.RunFor(1);
    ASSERT_TRUE(hub.Sees("Nickname"));

    struct Row {
        const char* name;
        bool isValid;
    };
    // "Anne-Charlotte Mølle" has 20 characters and passes, with a letter more it fails. The ø
    // takes two bytes in UTF-8, so the 20 cannot be meant as bytes. A crab with a digit passes
    // where two crabs do not. The last row must stay a valid one, because its name is saved after
    // the loop.
    const Row rows[] = {{"Ada!", true},
                        {"", false},
                        {" ", true},
                        {"🦀🦀", false},
                        {"🦀1", true},
                        {"Anne-Charlotte Møller", false},
                        {"Anne-Charlotte Mølle", true}};
    for (const Row& row : rows) {
        hub.Type("Nickname", row.name);
        hub.RunFrames(2);
        EXPECT_EQ(Node::Get<Button>(*SceneObject::Find("Save")).IsInteractable(), row.isValid) << row.name;
    }
    hub.Tap("Save");
    hub.RunFor(1);
    EXPECT_EQ(controller->Manager->Count(), 1);
    EXPECT_THAT(launched, testing::StartsWith("Anne-Charlotte Mølle "));
}

TEST_F(GameProfileSheetTest, AFamilyThatIsKeptComesBack) {
    Open({"Ada", "Emil"}, true);
    // No names are given this time, so Emil can come from nowhere but what the first Open kept.
    Open({}, true);
    EXPECT_TRUE(hub.Sees("Slot2/Emil"));
}

}  // namespace
