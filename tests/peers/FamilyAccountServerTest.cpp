// The family's login against an account server that others have written.

#include <gmock/gmock.h>

#include "engine/support/LoopbackClient.h"
#include "engine/web/CurlTransport.h"
#include "hub/support/HubBench.h"
#include "hub/tokens/OAuthManager.h"
#include "peers/FromEnvironment.h"
#include "peers/PeerBrowser.h"

namespace {

using namespace engine;
using namespace hub;

TEST(FamilyAccountServerTest, LoginRefreshesAndLogout) {
    test::HubBench bench;
    Web::SetTransport(std::make_shared<CurlTransport>());
    const std::string server = test::FromEnvironment("PEER_ACCOUNT_SERVER");
    // The port is chosen first, because it is part of the redirect address and the login's answer
    // has to reach the client there.
    const int port = test::LoopbackClient::FreePort();
    // The address brings a query of its own, so the client's parameters have to join it rather
    // than start a second one.
    const backend::OAuthSettings settings{.authorizationEndpoint = server + "/auth?page=login",
                                          .tokenEndpoint = server + "/token",
                                          .revokeTokenEndpoint = server + "/token/revocation",
                                          .scope = {"openid"},
                                          .clientId = "game",
                                          .redirectUri = "http://localhost:" + std::to_string(port)};
    OAuthManager client(settings);

    const Task<AuthorizationToken> login = client.LoginWithOAuth({}, {});
    // The browser stops at the first address outside the server, which is the redirect to
    // localhost. Only its query is needed, for the request below is written by hand.
    const Url redirect = Url::Parse(test::PeerBrowser(bench, server).LogIn(bench.pages.back(), "noor")).value();
    const test::LoopbackClient browser(port);
    browser.Send("GET /?" + redirect.query + " HTTP/1.1\r\nHost: localhost\r\n\r\n");
    const AuthorizationToken first = bench.Await(login);
    EXPECT_EQ(JWTTokenDecoder::ExtractUserIDFromToken(first.access_token), "noor");
    EXPECT_FALSE(first.id_token.IsEmpty());

    const AuthorizationToken second = bench.Await(client.RefreshToken(first.refresh_token, {}, {}));
    bench.Await(client.RevokeToken(second, {}, {}));
    // The refresh token tried here belongs to the pair that was just revoked, not to the first
    // one.
    EXPECT_THROW(bench.Await(client.RefreshToken(second.refresh_token, {}, {})), OAuthException);
}

}  // namespace
