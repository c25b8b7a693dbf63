#pragma once

#include <map>
#include <optional>
#include <string>

#include "backend/oauth/OAuthSettings.h"
#include "engine/tasks/Task.h"
#include "engine/web/Url.h"
#include "hub/core/AuthorizationToken.h"

namespace hub {

// The account server has refused or wasn't reached, or the redirect isn't that of our login.
// `FindError<WebError>` has the server's answer, where there was one.
ENGINE_ERROR_KIND(OAuthException, engine::Error);

// Whether the account server itself has said no to a token. Any other failure says nothing of the login: only a refusal
// may end one, since an anonymous account can't be logged in to again.
bool IsRefusal(const std::exception_ptr& failure);

// Gets tokens from the account servers, and gives them back. It holds none itself.
class IOAuthManager {
public:
    // They go with every request, but not into the login page's address.
    using Headers = std::map<std::string, std::string>;

    virtual ~IOAuthManager() = default;

    // Through the browser, and so as long as the user takes.
    virtual engine::Task<AuthorizationToken> LoginWithOAuth(Headers additionalHeadersParameters,
                                                            engine::CancellationToken token) = 0;
    // Answers the tokens as they came: a server that keeps the refresh token need not repeat it.
    virtual engine::Task<AuthorizationToken> RefreshToken(engine::Secret refreshToken,
                                                          Headers additionalHeadersParameters,
                                                          engine::CancellationToken token) = 0;
    virtual engine::Task<> RevokeToken(std::optional<AuthorizationToken> authorizationToken,
                                       Headers additionalHeadersParameters, engine::CancellationToken token) = 0;
    // New tokens for the account of that id token, without its user.
    virtual engine::Task<AuthorizationToken> ExchangeDeviceSecret(engine::Secret idToken, engine::Secret deviceSecret,
                                                                  Headers additionalHeadersParameters,
                                                                  engine::CancellationToken token) = 0;
};

// What asks the token endpoint for tokens (RFC 8693) with the secret that the device got at a login. The audience is
// the service that they are for.
engine::FormFields DeviceSecretForm(const std::string& clientId, const engine::Secret& idToken,
                                    const engine::Secret& deviceSecret, const std::string& audience);

// Each call is an exchange of its own. The settings must outlive it; a change counts from the next call.
class OAuthManager : public engine::Owner, public IOAuthManager {
public:
    explicit OAuthManager(const backend::OAuthSettings& settings, std::string tokenExchangeAudience = {})
        : m_Settings(settings), m_TokenExchangeAudience(std::move(tokenExchangeAudience)) {}
    ~OAuthManager() override { End(); }

    engine::Task<AuthorizationToken> LoginWithOAuth(Headers additionalHeadersParameters,
                                                    engine::CancellationToken token) override;
    engine::Task<AuthorizationToken> RefreshToken(engine::Secret refreshToken, Headers additionalHeadersParameters,
                                                  engine::CancellationToken token) override;
    engine::Task<> RevokeToken(std::optional<AuthorizationToken> authorizationToken,
                               Headers additionalHeadersParameters, engine::CancellationToken token) override;
    engine::Task<AuthorizationToken> ExchangeDeviceSecret(engine::Secret idToken, engine::Secret deviceSecret,
                                                          Headers additionalHeadersParameters,
                                                          engine::CancellationToken token) override;

private:
    const backend::OAuthSettings& m_Settings;
    std::string m_TokenExchangeAudience;
};

}  // namespace hub
