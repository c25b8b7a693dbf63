#include "hub/login/OAuthManager.h"

#include "hub/login/OAuthAuthentication.h"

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

}  // namespace hub
