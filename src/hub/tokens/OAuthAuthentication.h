#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "backend/oauth/Pkce.h"
#include "engine/web/Web.h"
#include "hub/tokens/DeepLinkManager.h"
#include "hub/tokens/OAuthManager.h"

namespace hub {

// One exchange with the account server: a login, a refresh or a revocation. A login shows the server's page in the
// browser, and takes the code that comes back as a link or to a port of this machine. Requests have 10 seconds.
// All of it ends with this.
class OAuthAuthentication : public engine::Owner {
public:
    using Headers = IOAuthManager::Headers;
    using CancellationToken = engine::CancellationToken;

    // The settings must outlive it.
    explicit OAuthAuthentication(const backend::OAuthSettings& settings) : m_Settings(settings) {}
    ~OAuthAuthentication() { End(); }

    engine::Task<AuthorizationToken> PerformBrowserAuthentication(Headers headers, CancellationToken token);
    // Waits for the user without end. A redirect without a code is passed over.
    engine::Task<engine::Secret> RequestAuthorizationCode(std::string codeChallenge, std::string codeChallengeMethod,
                                                          CancellationToken token);
    static void VerifyState(const std::string& sent, const std::string& received);
    engine::Task<AuthorizationToken> ExchangeAuthorizationCodeForAccessToken(engine::Secret authorizationCode,
                                                                             engine::Secret codeVerifier,
                                                                             Headers headers, CancellationToken token);
    engine::Task<AuthorizationToken> RefreshAccessToken(engine::Secret refreshToken, Headers headers,
                                                        CancellationToken token);
    engine::Task<AuthorizationToken> RequestAuthorizationToken(engine::FormFields form, Headers headers,
                                                               CancellationToken token);
    // Both tokens at once. It fails when either can't be revoked.
    engine::Task<> RevokeAuthorizationTokens(std::optional<AuthorizationToken> authorizationToken, Headers headers,
                                             CancellationToken token);
    engine::Task<> RevokeToken(engine::Secret revoked, std::string tokenTypeHint, Headers headers,
                               CancellationToken token);

private:
    void AddClient(engine::FormFields& form) const;
    engine::Task<engine::WebResponse> Post(std::string endpoint, engine::FormFields form, Headers headers,
                                           CancellationToken token);

    const backend::OAuthSettings& m_Settings;
    backend::CryptoRandom m_SecureRandom;
};

namespace AuthorizationRequestBuilder {

// The login page's address. Only the scopes are escaped.
std::string Build(std::string_view authorizationEndpoint, std::string_view clientID, std::string_view state,
                  std::string_view redirectURI, const std::vector<std::string>& scopes, std::string_view codeChallenge,
                  std::string_view codeChallengeMethod);

}  // namespace AuthorizationRequestBuilder

// Finds a login's code and state in a link, and hands them on. Other links pass it by.
class AuthTokenListener : public IDeepLinkListener {
public:
    using Callback = std::function<void(const engine::Secret& code, const std::string& state)>;

    explicit AuthTokenListener(Callback onAuthorizationCodeReceived)
        : m_OnAuthorizationCodeReceived(std::move(onAuthorizationCodeReceived)) {}

    // What follows the first "name=". It is not decoded.
    static std::string GetParameterValueFromUrl(std::string_view url, std::string_view parameterName);

    // No login waits for the link that has started the program.
    engine::Task<> OnLaunchWithDeepLink(std::string url) override;
    engine::Task<> OnDeepLinkActivated(std::string url) override;
    void Dispose() override { m_OnAuthorizationCodeReceived = {}; }

private:
    Callback m_OnAuthorizationCodeReceived;
};

}  // namespace hub
