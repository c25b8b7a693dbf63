// The scene in which a parent logs in, with the real hub around it. The test is the parent, and their browser.

#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/canvas/Canvas.h"
#include "engine/core/Strings.h"
#include "engine/core/Time.h"
#include "hub/core/Session.h"
#include "hub/screens/login/LoginScreenViewController.h"
#include "hub/support/HubProgram.h"
#include "hub/tokens/ILoginAccessController.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace {

using namespace engine;
using namespace hub;
using namespace std::chrono_literals;
using Actions = LoginScreenLaunchData::Actions;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

constexpr char kNoor[] = "parent-noor";

class LoginMenuTest : public testing::Test {
protected:
    LoginMenuTest() {
        program.Start();
        if (!program.Reaches("OnboardingProfile")) throw TimeoutError("The hub doesn't start");
        WatchBrowser();
    }

    // Anew after each start.
    void WatchBrowser() {
        pages.clear();
        Application::UrlOpened().Add(program, [this](const std::string& url) { pages.push_back(url); });
    }

    void Open(Actions destination, bool skipShared = true, bool skipWeb = false) {
        outcome = "";
        program.Await(program.Manager().GoToTovariFamilyLoginMenu(
            destination, skipShared, skipWeb, [this] { outcome += "success"; }, [this] { outcome += "failure"; }));
        program.RunFor(1);
    }
    // In the browser.
    void LogIn(const std::string& user) { Application::LinkOpened()(program.Redirect(pages.back(), user)); }
    // To the only button of an alert.
    void Agree() {
        ASSERT_TRUE(program.RunUntil([&] { return program.Sees("UserChoiceDialog/Ok"); }));
        program.RunFor(0.5f);
        program.Tap("UserChoiceDialog/Ok");
    }
    std::string Outcome() {
        program.RunUntil([this] { return !outcome.empty(); });
        program.RunFor(1);
        return outcome;
    }
    std::string User() { return program.Manager().LoginAccessController->CurrentUserID().value_or(""); }
    // As another app on the device has left it.
    void Share(const std::string& name) {
        SharedLoginUser user =
            GetSharedLoginUserExtension::GetSharedLoginUserFromCurrentSession(*program.Manager().Session, "production");
        user.username = user.uuid = name;
        program.Manager().LoginAccessController->AddUserToSharedKeystore(user, true);
        program.Manager().LoginAccessController->GetUsersFromSharedKeystore(true, true, "");
    }

    test::HubProgram program{test::HubProgram::Servers::Family};
    std::vector<std::string> pages;
    std::string outcome;
};

TEST_F(LoginMenuTest, AParentLogsInThroughTheBrowser) {
    Open(Actions::Login);
    EXPECT_EQ(program.TextOf("Waiting/Hint"), "Log in on the page in your browser, then come back here.");
    LogIn(kNoor);
    EXPECT_EQ(Outcome(), "success");
    EXPECT_EQ(User(), kNoor);
}

TEST_F(LoginMenuTest, AParentWhoIsLoggedInMayLogInAsAnother) {
    for (const char* parent : {kNoor, "parent-bastian"}) {
        Open(Actions::Login);
        LogIn(parent);
        EXPECT_EQ(Outcome(), "success");
        EXPECT_EQ(User(), parent);
    }
}

TEST_F(LoginMenuTest, WhoeverSignsUpKeepsTheAnonymousFamilysChild) {
    const std::string anonymous = User();
    const profiles::ProfilePtr child = program.Await(program.Manager().ProfileManager->SynchronizedCreate("Mira", {}));
    program.saves[child->Id()] = "a star";
    // She has played for a while, and the page takes over only what a good token stands for.
    Time::SetUtcNow(Time::UtcNow() + 2h);
    Open(Actions::Signup);
    EXPECT_FALSE(program.Manager().LoginAccessController->SessionExpired());
    const Secret token = program.Manager().Session->AuthorizationToken()->access_token;
    EXPECT_THAT(pages.back(), HasSubstr("page=signup&appName=duzavur&appVersion=0.1.0&stubUser=true&stubUserId=" +
                                        anonymous + "&stubUserToken=" + token.Reveal()));
    for (const LogEntry& entry : program.Logs()) EXPECT_THAT(entry.message, Not(HasSubstr(token.Reveal())));
    LogIn("Solveig");
    EXPECT_EQ(Outcome(), "success");
    EXPECT_EQ(User(), anonymous);
    EXPECT_FALSE(program.Manager().Session->Data.IsStubUser());
    EXPECT_EQ(program.Manager().ProfileManager->Profiles().front()->Nickname(), "Mira");
    EXPECT_EQ(program.saves[child->Id()], "a star");
}

TEST_F(LoginMenuTest, NobodyLeavesChildrenBehindWhoseAccountIsOutOfReach) {
    program.Await(program.Manager().ProfileManager->SynchronizedCreate("Mira", {}));
    const std::string anonymous = User();
    program.keyring->isLocked = true;
    program.StartAgain();
    ASSERT_TRUE(program.Reaches("TovariFamilyIslandsOverview"));
    WatchBrowser();
    for (const Actions way : {Actions::Login, Actions::Signup}) {
        Open(way);
        Agree();
        EXPECT_EQ(Outcome(), "failure");
    }
    EXPECT_TRUE(pages.empty());
    EXPECT_EQ(User(), anonymous);
}

// The anonymous account is still there, but nobody can prove it any more.
TEST_F(LoginMenuTest, AFailedLoginLeavesChildrenWithoutATokenWhereTheyWere) {
    program.Await(program.Manager().ProfileManager->SynchronizedCreate("Mira", {}));
    const std::string anonymous = User();
    program.keyring->entries.clear();
    program.StartAgain();
    ASSERT_TRUE(program.Reaches("TovariFamilyIslandsOverview"));
    WatchBrowser();
    Open(Actions::Login);
    program.servers.Spoil({.where = "/data"});
    LogIn(kNoor);
    Agree();
    // By then the other account's token has run out, and would have been renewed.
    Time::SetUtcNow(Time::UtcNow() + 2h);
    program.RunFor(100);
    EXPECT_EQ(User(), anonymous);
    EXPECT_FALSE(program.Manager().LoginAccessController->CurrentToken());
    EXPECT_EQ(program.Manager().ProfileManager->Count(), 1);
    program.TakeErrors();
}

TEST_F(LoginMenuTest, WhoeverSignsUpWithoutTheAnonymousAccountsTokenKeepsWhatWasWon) {
    const auto create = [this] {
        return program.Await(program.Manager().ProfileManager->SynchronizedCreate("Mira", {}))->Id();
    };
    program.saves[create()] = "three stars";
    program.keyring->entries.clear();
    program.StartAgain();
    ASSERT_TRUE(program.Reaches("TovariFamilyIslandsOverview"));
    WatchBrowser();
    Open(Actions::Signup);
    LogIn("Solveig");
    EXPECT_EQ(Outcome(), "success");
    EXPECT_EQ(program.saves[create()], "three stars");
    program.TakeErrors();
}

TEST_F(LoginMenuTest, ThereIsAlwaysAWayOut) {
    const std::string anonymous = User();
    Open(Actions::Login);
    EXPECT_FALSE(program.Sees("LoginScreen/Cancel"));
    program.RunFor(4);
    program.Tap("LoginScreen/Cancel");
    EXPECT_EQ(Outcome(), "failure");

    Open(Actions::ChooseSignupLoginOrSkip);
    program.PressKey(Key::Escape);
    program.Tap("AuthenticationChoicesDialog/Login");
    program.RunFor(5);
    EXPECT_THAT(pages.back(), HasSubstr("&prompt=login"));
    program.Tap("LoginScreen/Cancel");
    program.RunFor(1);
    program.Tap("AuthenticationChoicesDialog/Skip");
    program.RunFor(1);
    program.PressKey(Key::Escape);
    program.Tap("AuthenticationBenefitsDialog/Skip");
    EXPECT_EQ(Outcome(), "failure");
    EXPECT_EQ(pages.size(), 2u);
    EXPECT_EQ(User(), anonymous);
}

TEST_F(LoginMenuTest, ALayoutMayHaveButtonsAndAMessageOfItsOwn) {
    Open(Actions::ChooseSignupLoginOrSkip);
    auto& screen = *Scenes::FindComponent<LoginScreenView>();
    screen.OnAttemptSignUpClick();
    program.RunFor(1);
    EXPECT_THAT(pages.back(), HasSubstr("page=signup"));
    program.Manager().LoginAccessController->CancelAttempt();
    screen.OnAttemptLoginClick();
    program.RunFor(1);
    EXPECT_THAT(pages.back(), HasSubstr("page=login"));

    Ref<LoginScreenMessageView> message;
    Mount(ui::Layer("Own", depth::kHostScreen, {ui::Embed<LoginScreenMessageView>("Notice").Into(message)}),
          Scenes::Kept());
    message->SetText("Closed today");
    EXPECT_EQ(program.TextOf("Own/Notice"), "Closed today");

    Scenes::FindComponent<LoginScreenViewController>()->OnLoginSuccess();
    EXPECT_EQ(Outcome(), "failure");
}

TEST_F(LoginMenuTest, AScreenThatGoesEndsItsAttempt) {
    Open(Actions::Login);
    program.Manager().GoToTovariFamilyIntro();
    program.RunFor(2);
    Open(Actions::Login);
    EXPECT_EQ(pages.size(), 2u);
    LogIn(kNoor);
    EXPECT_EQ(Outcome(), "success");
}

TEST_F(LoginMenuTest, WhoeverIsOfflineCanGoBack) {
    program.isOnline = false;
    program.StartAgain();
    ASSERT_TRUE(program.Reaches("OnboardingProfile"));
    Open(Actions::Login);
    Agree();
    program.RunFor(1);
    program.Tap("UserChoiceDialog/Close");
    EXPECT_EQ(Outcome(), "failure");
    EXPECT_TRUE(pages.empty());
}

TEST_F(LoginMenuTest, AFailureIsExplainedAndLeadsBackToTheStart) {
    const std::string anonymous = User();
    Open(Actions::Login);
    program.servers.Spoil({.status = 400, .where = "/oauth/token"});
    LogIn(kNoor);
    ASSERT_TRUE(program.RunUntil([&] { return program.Sees("LoginScreen/Retry"); }));
    EXPECT_THAT(program.TextOf("LoginScreen/Message"), StartsWith("This didn’t work."));
    EXPECT_TRUE(program.Sees("LoginScreen/Cancel"));
    program.Tap("LoginScreen/Retry");
    program.RunFor(1);
    ASSERT_EQ(pages.size(), 2u);

    program.servers.Spoil({.where = "/data"});
    LogIn(kNoor);
    Agree();
    EXPECT_EQ(User(), anonymous);
    program.RunFor(2);
    ASSERT_EQ(pages.size(), 3u);
    LogIn(kNoor);
    EXPECT_EQ(Outcome(), "success");
    program.TakeErrors();
}

TEST_F(LoginMenuTest, TheAccountsOfOtherAppsComeFirst) {
    Open(Actions::SharedLoginOnly);
    EXPECT_EQ(Outcome(), "failure");

    Share("first");
    Share("second");
    Open(Actions::Login, /*skipShared=*/false);
    EXPECT_EQ(program.TextOf("SharedLoginScreen/UserName"), "second");
    program.Tap("SharedLoginScreen/DontUseAccount");
    EXPECT_EQ(program.TextOf("SharedLoginScreen/UserName"), "first");
    program.Tap("SharedLoginScreen/DontUseAccount");
    ASSERT_TRUE(program.RunUntil([&] { return !pages.empty(); }));
    LogIn(kNoor);
    EXPECT_EQ(Outcome(), "success");
    // The one in use isn't offered.
    Open(Actions::SharedLoginOnly);
    EXPECT_EQ(program.TextOf("SharedLoginScreen/UserName"), "second");

    EXPECT_THROW(Open(Actions::Login, /*skipShared=*/true, /*skipWeb=*/true), ArgumentError);
}

TEST_F(LoginMenuTest, AnAccountThatTheServerHasJustRefusedIsNotOfferedAgain) {
    Open(Actions::Login);
    LogIn(kNoor);
    ASSERT_EQ(Outcome(), "success");
    program.servers.Spoil({.status = 401, .where = "/data"});
    program.servers.Spoil({.status = 400, .where = "/token"});
    program.StartAgain();
    Agree();
    EXPECT_TRUE(program.Reaches("OnboardingProfile"));
    program.TakeErrors();
}

TEST_F(LoginMenuTest, ASharedAccountThatIsRefusedGivesWayToTheBrowser) {
    Share("old");
    Open(Actions::Login, /*skipShared=*/false);
    program.servers.Spoil({.status = 400, .body = R"({"errorCode":91,"error":"invalid_grant"})", .where = "/token"});
    program.Tap("SharedLoginScreen/Continue");
    Agree();
    EXPECT_TRUE(program.RunUntil([&] { return !pages.empty(); }));
    program.TakeErrors();
}

}  // namespace
