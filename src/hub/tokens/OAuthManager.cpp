#include "hub/tokens/OAuthManager.h"

#include "hub/tokens/OAuthAuthentication.h"

namespace hub {

using namespace engine;

bool IsRefusal(const std::exception_ptr& failure) {
    const WebError* const answer = FindError<WebError>(failure);
    if (!answer) return FindError<OAuthException>(failure) != nullptr;
    return answer->Status() == HttpStatusCode::BadRequest || answer->Status() == HttpStatusCode::Unauthorized;
}

Task<AuthorizationToken> OAuthManager::LoginWithOAuth(Headers additionalHeadersParameters, CancellationToken token) {
    OAuthAuthentication authentication(m_Settings);
    co_return co_await authentication.PerformBrowserAuthentication(additionalHeadersParameters, token);
}

Task<AuthorizationToken> OAuthManager::RefreshToken(Secret refreshToken, Headers additionalHeadersParameters,
                                                    CancellationToken token) {
    OAuthAuthentication authentication(m_Settings);
    co_return co_await authentication.RefreshAccessToken(refreshToken, additionalHeadersParameters, token);
}

Task<> OAuthManager::RevokeToken(std::optional<AuthorizationToken> authorizationToken,
                                 Headers additionalHeadersParameters, CancellationToken token) {
    OAuthAuthentication authentication(m_Settings);
    co_await authentication.RevokeAuthorizationTokens(authorizationToken, additionalHeadersParameters, token);
}

Task<AuthorizationToken> OAuthManager::ExchangeDeviceSecret(Secret idToken, Secret deviceSecret,
                                                            Headers additionalHeadersParameters,
                                                            CancellationToken token) {
    OAuthAuthentication authentication(m_Settings);
    co_return co_await authentication.RequestAuthorizationToken(
        DeviceSecretForm(m_Settings.clientId, idToken, deviceSecret, m_TokenExchangeAudience),
        additionalHeadersParameters, token);
}

FormFields DeviceSecretForm(const std::string& clientId, const Secret& idToken, const Secret& deviceSecret,
                            const std::string& audience) {
    return {{"client_id", clientId},
            {"grant_type", "urn:ietf:params:oauth:grant-type:token-exchange"},
            {"subject_token", idToken.Reveal()},
            {"subject_token_type", "urn:ietf:params:oauth:token-type:id_token"},
            {"actor_token", deviceSecret.Reveal()},
            {"actor_token_type", "urn:x-oath:params:oauth:token-type:device-secret"},
            {"audience", audience}};
}

}  // namespace hub
