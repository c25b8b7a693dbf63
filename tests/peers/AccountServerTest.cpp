// Our login against an account server that others have written.

#include <gmock/gmock.h>

#include "backend/support/LoginDevice.h"
#include "engine/core/Strings.h"
#include "engine/support/Thrown.h"
#include "engine/web/CurlTransport.h"
#include "engine/web/Web.h"
#include "peers/FromEnvironment.h"

namespace {

using namespace backend;
using namespace engine;

class AccountServerTest : public testing::Test {
protected:
    AccountServerTest() { Connect(); }

    static void Connect() { Web::SetTransport(std::make_shared<CurlTransport>()); }

    // As a browser would, with its cookies, up to the next page or to our listener. It answers that address.
    std::string Browse(WebRequest request) {
        while (request.url.starts_with(server)) {
            std::vector<std::string> jar;
            for (const auto& [name, cookie] : cookies) jar.push_back(cookie);
            request.headers.Add("Cookie", Join(jar, "; "));
            request.redirects = Redirects::Stop;
            const WebResponse answer = bench.Await(Web::Send(request));
            for (const auto& [name, value] : answer.headers) {
                if (EqualsIgnoreCase(name, "set-cookie")) cookies[Split(value, '=')[0]] = Split(value, ';')[0];
            }
            if (!answer.headers.Find("location")) break;
            request = {.url = ResolveUrl(request.url, *answer.headers.Find("location"))};
        }
        return request.url;
    }
    std::string Submit(const std::string& page, const FormFields& form) {
        return Browse({.method = "POST", .url = page, .body = WebBody::Form(form)});
    }

    void LogIn() {
        const Task<UserInfoPtr> login = device.Session().Login({});
        const std::string page = Browse({.url = device.pages.back()});
        const std::string consent = Submit(page, {{"prompt", "login"}, {"login", "ada"}, {"password", "x"}});
        device.Visit(Submit(consent, {{"prompt", "consent"}}));
        ASSERT_EQ(bench.Await(login)->Id(), "ada");
    }
    Task<UserInfoPtr> Refresh() { return device.Session().RefreshSession({}); }
    std::string RefusalOf(Task<UserInfoPtr> task) {
        const auto error = test::Thrown<LoginAccessException>([&] { bench.Await(task); });
        const OAuthException* const refusal = ErrorAs<OAuthException>(error.Inner());
        return refusal ? refusal->what() : "(another error)";
    }

    test::TestBench bench;
    const std::string server = test::FromEnvironment("PEER_ACCOUNT_SERVER");
    test::LoginDevice device{bench,
                             {.authorizationEndpoint = server + "/auth",
                              .tokenEndpoint = server + "/token",
                              .revokeTokenEndpoint = server + "/token/revocation",
                              .additionalAuthorizationParameters = {{"user_type", "profile"}},
                              .clientId = "game"}};
    std::map<std::string, std::string> cookies;
};

TEST_F(AccountServerTest, LoginRestartThreeRefreshesAtOnceAndLogout) {
    LogIn();
    for (int start = 0; start < 2; ++start) {
        device.Restart();
        Connect();
        for (const auto& refresh : {Refresh(), Refresh(), Refresh()}) EXPECT_EQ(bench.Await(refresh)->Id(), "ada");
    }

    bench.Await(device.Session().Logout({}, false));
    device.Restart();
    EXPECT_EQ(device.UserId(), "");
}

TEST_F(AccountServerTest, ARefreshTokenThatWasReplacedIsRefused) {
    LogIn();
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

    device.Visit(Browse({.url = Browse({.url = device.pages.back()}) + "/abort"}));

    EXPECT_EQ(RefusalOf(login), "Received authorization code was empty");
}

}  // namespace
