// The hub's OAuth client against the family's account server.

#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/os/Links.h"
#include "engine/support/LoopbackClient.h"
#include "engine/support/Thrown.h"
#include "hub/support/FamilyBench.h"
#include "hub/tokens/OAuthAuthentication.h"

namespace {

using namespace engine;
using namespace hub;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::MatchesRegex;
using testing::Not;
using testing::StartsWith;

// The client follows the settings it was built from: a secret or an endpoint changed by a test
// later on counts from the next request. The bench has to stand before the client, because the
// client's initializer already reads the settings out of it.
class OAuthTest : public testing::Test {
protected:
    backend::OAuthSettings& Settings() { return bench.Manager().BackendSettings().oauthSettings; }
    OAuthManager& Client() { return *client; }
    // The login is started first, so that it is already waiting when the bench sends the user's
    // redirect. The token is awaited last.
    AuthorizationToken LogIn() {
        const Task<AuthorizationToken> login = Client().LoginWithOAuth({{"X-Tovari-Tracking", "t"}}, {});
        bench.LogIn(bench.kNoor);
        return bench.Await(login);
    }

    test::FamilyBench bench;
    const std::unique_ptr<OAuthManager> client = std::make_unique<OAuthManager>(Settings());
};

TEST_F(OAuthTest, ALoginARefreshAndARevocationOnTheWire) {
    const AuthorizationToken token = LogIn();
    // The challenge is a SHA-256 hash in Base64Url without padding: 32 bytes are 256 bits, which
    // take 43 letters of 6 bits. The redirect address stands unescaped here, while the space
    // between the scopes becomes %20.
    EXPECT_THAT(bench.pages, ElementsAre(MatchesRegex("https://family.test/family/oauth/authorize\\?response_type=code"
                                                      "&client_id=duzavur&code_challenge=.{43}"
                                                      "&code_challenge_method=S256&state=[0-9]{1,10}"
                                                      "&redirect_uri=duzavur://login&scope=openid%20device_sso")));
    EXPECT_EQ(JWTTokenDecoder::ExtractUserIDFromToken(token.access_token), bench.kNoor);
    EXPECT_FALSE(token.device_secret.IsEmpty());
    const WebRequest& exchange = bench.Requests().at(0);
    EXPECT_EQ(exchange.headers, (WebHeaders{{"Accept", "application/json"}, {"X-Tovari-Tracking", "t"}}));
    // The code is escaped once, although the redirect had escaped it already.
    EXPECT_THAT(exchange.body.bytes, StartsWith("grant_type=authorization_code&code=4%2F%2B%2541"));
    // In the form's body the redirect address is escaped, unlike in the page's address above.
    EXPECT_THAT(exchange.body.bytes, HasSubstr("&redirect_uri=duzavur%3A%2F%2Flogin&client_id=duzavur&code_verifier="));

    const AuthorizationToken newer = bench.Await(Client().RefreshToken(token.refresh_token, {}, {}));
    EXPECT_EQ(bench.Requests().at(1).body.bytes,
              "grant_type=refresh_token&refresh_token=" + token.refresh_token.Reveal() + "&client_id=duzavur");

    // The secret is optional. The refresh above was sent without one, and from here on it follows
    // the client's id.
    Settings().clientSecret = Secret("s3cret");
    bench.Await(Client().RevokeToken(newer, {{"X-Tovari-Tracking", "t"}}, {}));
    // One revocation makes two requests, the access token first and the refresh token after it.
    // Only the access token carries the Bearer prefix, whose space is escaped as %20.
    EXPECT_EQ(bench.Requests().at(2).body.bytes,
              "token=Bearer%20" + newer.access_token.Reveal() +
                  "&token_type_hint=access_token&client_id=duzavur&client_secret=s3cret");
    EXPECT_THAT(bench.Requests().at(3).body.bytes, StartsWith("token=" + newer.refresh_token.Reveal() + "&"));
    // The server no longer takes the revoked refresh token, and its refusal arrives as an
    // OAuthException.
    EXPECT_THROW(bench.Await(Client().RefreshToken(newer.refresh_token, {}, {})), OAuthException);
}

TEST_F(OAuthTest, ARedirectOfAnotherLoginIsRefusedAndOneWithoutACodeIsPassedOver) {
    const Task<AuthorizationToken> login = Client().LoginWithOAuth({}, {});
    Application::LinkOpened()("duzavur://login?error=access_denied");
    // An empty code counts as no code, so this redirect is passed over before its state matters.
    // The frames below give a wrong reaction time to show itself.
    Application::LinkOpened()("duzavur://login?code=&state=1");
    bench.RunFrames(3);
    EXPECT_FALSE(login.IsDone());

    // A state consists of digits only, as the first test checks, so -1 can't match by chance.
    Application::LinkOpened()("duzavur://login?code=a&state=-1");
    const auto error = test::Thrown<OAuthException>([&] { bench.Await(login); });
    EXPECT_THAT(error.what(), StartsWith("Error: State did not match"));
    // The state is compared before the code is exchanged, so nothing has been sent to the server.
    EXPECT_THAT(bench.Requests(), IsEmpty());
}

TEST_F(OAuthTest, ACancelledLoginIsOverAtOnceAndHearsNoLaterRedirect) {
    CancellationSource first;
    const Task<AuthorizationToken> cancelled = Client().LoginWithOAuth({}, first.Token());
    const Task<AuthorizationToken> next = Client().LoginWithOAuth({}, {});
    first.Cancel();
    // No frame runs between Cancel and Result, so the task must have ended within Cancel itself.
    EXPECT_THROW(cancelled.Result(), OperationCancelled);
    // Both logins were waiting at the same time. The cancelled one must not swallow the redirect
    // that belongs to the other.
    bench.LogIn(bench.kNoor);
    EXPECT_NO_THROW(bench.Await(next));
}

TEST_F(OAuthTest, AFailedRequestKeepsTheServersAnswer) {
    const AuthorizationToken token = LogIn();
    // Only requests to the token endpoint are spoiled, and only after LogIn has used it
    // successfully.
    bench.servers.Spoil({.status = 503, .body = "later", .where = "token"});
    const auto refusal =
        test::Thrown<OAuthException>([&] { bench.Await(Client().RefreshToken(token.refresh_token, {}, {})); });
    // The cause is kept as the inner error with the server's whole response, while the message,
    // which may end up in a log, must not show the token.
    EXPECT_EQ(ErrorAs<WebError>(refusal.Inner())->Response().body, "later");
    EXPECT_THAT(refusal.what(), Not(HasSubstr(token.refresh_token.Reveal())));

    bench.servers.Spoil({.status = 500, .where = "revoke"});
    EXPECT_THROW(bench.Await(Client().RevokeToken(token, {}, {})), OAuthException);
    // A missing token or a missing endpoint is the caller's mistake and gets another error type
    // than a request that the server turned down.
    EXPECT_THROW(bench.Await(Client().RevokeToken({}, {}, {})), InvalidOperationError);
    Settings().revokeTokenEndpoint.clear();
    EXPECT_THROW(bench.Await(Client().RevokeToken(token, {}, {})), InvalidOperationError);
}

TEST_F(OAuthTest, TheBrowserAlsoComesBackToAPortOfThisMachine) {
    // The port has to be known before the login starts, because it is part of the redirect
    // address.
    const int port = test::LoopbackClient::FreePort();
    Settings().redirectUri = "http://127.0.0.1:" + std::to_string(port) + "/family";
    // Plays the browser that follows a redirect. The request line takes only the path and the
    // query, so the address is cut from "/family?" on; without that text substr would throw. The
    // frames between sending and receiving give the login its turn to read the request and answer
    // it.
    const auto visit = [&](const std::string& url) {
        const test::LoopbackClient browser(port);
        browser.Send("GET " + url.substr(url.find("/family?")) + " HTTP/1.1\r\nHost: localhost\r\n\r\n");
        bench.RunFrames(5);
        return browser.Receive();
    };
    const Task<AuthorizationToken> login = Client().LoginWithOAuth({}, {});

    // The parent refuses, and then thinks better of it.
    EXPECT_THAT(visit(bench.Redirect("nobody")), HasSubstr("400 Bad Request"));
    // A refused visit must leave both the login and its port open, or the second visit would find
    // nobody there.
    EXPECT_FALSE(login.IsDone());
    EXPECT_THAT(visit(bench.Redirect(bench.kNoor)), HasSubstr("200 OK"));
    EXPECT_NO_THROW(bench.Await(login));
}

TEST_F(OAuthTest, ThePagesAddress) {
    using AuthorizationRequestBuilder::Build;
    // An address that already has a query goes on with "&", one without gets a "?" first. The "?"
    // inside the redirect address stays as it is.
    EXPECT_EQ(Build("https://h/?x=1", "c", "7", "a://b?c", {"openid", "profile"}, "ch", "S256"),
              "https://h/?x=1&response_type=code&client_id=c&code_challenge=ch&code_challenge_method=S256&state=7"
              "&redirect_uri=a://b?c&scope=openid%20profile");
    // An empty redirect address and an empty list of scopes are left out altogether, not written
    // as parameters without a value.
    EXPECT_EQ(Build("https://h/", "c", "7", "", {}, "ch", "S256"),
              "https://h/?response_type=code&client_id=c&code_challenge=ch&code_challenge_method=S256&state=7");
}

// --- Links

struct Notes : IDeepLinkListener {
    explicit Notes(std::vector<std::string>& notes, std::string name) : list(notes), prefix(std::move(name)) {}
    Task<> OnLaunchWithDeepLink(std::string url) override {
        list.push_back(prefix + " launch " + url);
        return CompletedTask();
    }
    Task<> OnDeepLinkActivated(std::string url) override {
        list.push_back(prefix + " " + url);
        return CompletedTask();
    }
    void Dispose() override { list.push_back(prefix + " disposed"); }

    std::vector<std::string>& list;
    std::string prefix;
};

TEST_F(OAuthTest, EveryManagerHearsEveryLinkUntilItIsDisposed) {
    // The listeners write into this list by reference, even when they are disposed. It therefore
    // stands before the managers, which are then destroyed first.
    std::vector<std::string> notes;
    DeepLinkManager first;
    {
        DeepLinkManager second;
        // The listener "b" is added before "a", yet "a" hears each link first, so the order is
        // that of the managers and not of their listeners.
        second.AddListener(std::make_shared<Notes>(notes, "b"));
        first.AddListener(std::make_shared<Notes>(notes, "a"));
        Application::LinkOpened()("x://1");
        DeepLinkManager::manualDeepLinkActivation()("x://2");
    }
    Application::LinkOpened()("x://3");
    // No launch link is set yet, so this call adds no note. The next one does, and through
    // OnLaunchWithDeepLink rather than OnDeepLinkActivated.
    bench.Await(first.HandleLaunchUrl());
    Links::SetLaunchLink("x://4");
    bench.Await(first.HandleLaunchUrl());
    EXPECT_THAT(notes,
                ElementsAre("a x://1", "b x://1", "a x://2", "b x://2", "b disposed", "a x://3", "a launch x://4"));
}

}  // namespace
