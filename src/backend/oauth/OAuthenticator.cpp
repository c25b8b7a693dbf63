/*
 * Sends a request in the name of the token that the manager holds at that moment, and leaves
 * renewal and the second try to `SendInNameOf`.
 */
#include "backend/oauth/OAuthenticator.h"

#include "backend/oauth/RenewableLogin.h"

namespace backend {

using namespace engine;

Task<WebResponse> OAuthenticator::Send(WebRequest request, CancellationToken cancellation) {
    if (!CanAuthenticate()) return IAuthenticator::Send(std::move(request), cancellation);
    const AuthorizationTokenPtr token = m_Manager->CurrentToken();
    // Compares pointers: once the manager holds another token object this gives null, and the
    // request is cancelled.
    const auto present = [manager = m_Manager, token] {
        return manager->CurrentToken() == token ? token.get() : nullptr;
    };
    const auto renew = [manager = m_Manager, cancellation]() -> AnyTask {
        return RefreshTokenAsync(*manager, cancellation);
    };
    return SendInNameOf({present, renew}, std::move(request), cancellation);
}

}  // namespace backend
