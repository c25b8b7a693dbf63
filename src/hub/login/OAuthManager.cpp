#include "hub/login/OAuthManager.h"

#include "hub/login/OAuthAuthentication.h"

namespace hub {

using namespace engine;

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

}  // namespace hub
