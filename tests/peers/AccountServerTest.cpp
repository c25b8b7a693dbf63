// Our login against an account server that others have written.

#include <gmock/gmock.h>

#include "backend/support/LoginDevice.h"
#include "engine/app/Application.h"
#include "engine/support/Thrown.h"
#include "engine/web/CurlTransport.h"
#include "engine/web/Web.h"
#include "peers/FromEnvironment.h"
#include "peers/PeerBrowser.h"

namespace {

using namespace backend;
using namespace engine;

class AccountServerTest : public testing::Test {
protected:
    // The members are built before this body runs, so the curl transport is set after whatever
    // their constructors do.
    AccountServerTest() { Connect(); }

    static void Connect() { Web::SetTransport(std::make_shared<CurlTransport>()); }

    // Login opens a page and stays pending; the browser walks that page to the program's own
    // address, and Visit hands the address back so that the task can end. The ASSERT leaves this
    // helper alone, so a test goes on after a failed login.
    void LogIn() {
        const Task<UserInfoPtr> login = device.Session().Login({});
        device.Visit(browser.LogIn(device.pages.back(), "ada"));
        ASSERT_EQ(bench.Await(login)->Id(), "ada");
    }
    Task<UserInfoPtr> Refresh() { return device.Session().RefreshSession({}); }
    // The reason lies one level down, inside the LoginAccessException. Another inner error gives a
    // text that matches no expectation, instead of a null pointer being read.
    std::string RefusalOf(Task<UserInfoPtr> task) {
        const auto error = test::Thrown<LoginAccessException>([&] { bench.Await(task); });
        const OAuthException* const refusal = ErrorAs<OAuthException>(error.Inner());
        return refusal ? refusal->what() : "(another error)";
    }

    // bench and server come first because the device and the browser are built from them.
    test::TestBench bench;
    const std::string server = test::FromEnvironment("PEER_ACCOUNT_SERVER");
    test::LoginDevice device{bench,
                             {.authorizationEndpoint = server + "/auth",
                              .tokenEndpoint = server + "/token",
                              .revokeTokenEndpoint = server + "/token/revocation",
                              .additionalAuthorizationParameters = {{"user_type", "profile"}},
                              .clientId = "game"}};
    test::PeerBrowser browser{bench, server};
};

TEST_F(AccountServerTest, LoginRestartThreeRefreshesAtOnceAndLogout) {
    LogIn();
    // Before the login is stored by itself.
    Application::Quitting()();
    for (int start = 0; start < 2; ++start) {
        device.Restart();
        Connect();
        // The list is complete before the loop begins, so three refreshes have been asked for when
        // the first is awaited.
        for (const auto& refresh : {Refresh(), Refresh(), Refresh()}) EXPECT_EQ(bench.Await(refresh)->Id(), "ada");
    }

    bench.Await(device.Session().Logout({}, false));
    device.Restart();
    EXPECT_EQ(device.UserId(), "");
}

TEST_F(AccountServerTest, ARefreshTokenThatWasReplacedIsRefused) {
    LogIn();
    // A copy of the object, not of the pointer, so that it keeps the values from before the
    // refresh.
    const auto old = std::make_shared<AuthorizationToken>(*device.Manager().CurrentToken());
    bench.Await(Refresh());

    device.Manager().SetCurrentToken(old);

    EXPECT_EQ(RefusalOf(Refresh()), "Error 400 --> grant request is invalid");
}

TEST_F(AccountServerTest, ARevocationEndsTheSession) {
    LogIn();
    bool isComplete = false;
    device.Manager().TokenRevokeComplete.Add(bench, [&] { isComplete = true; });

    device.Manager().RevokeToken();

    ASSERT_TRUE(bench.RunUntil([&] { return isComplete; }));
    EXPECT_EQ(RefusalOf(Refresh()), "Error 400 --> grant request is invalid");
}

TEST_F(AccountServerTest, AUserMayTurnBackOnTheLoginPage) {
    const Task<UserInfoPtr> login = device.Session().Login({});

    // The inner Browse follows the redirects to the login page and answers its address; the outer
    // one opens the abort path below it and ends at the program's address.
    device.Visit(browser.Browse({.url = browser.Browse({.url = device.pages.back()}) + "/abort"}));

    EXPECT_EQ(RefusalOf(login), "Received authorization code was empty");
}

}  // namespace
