#include "hub/tokens/TovariAuthenticator.h"

#include "backend/oauth/RenewableLogin.h"

namespace hub {

using namespace engine;

Task<WebResponse> TovariAuthenticator::Send(WebRequest request, CancellationToken cancellation) {
    ILoginAccessController* const login = &m_LoginAccessController;
    const auto user = login->LastLoggedInUserId();
    // While somebody logs in, the session is still the former user's, and nothing may be renewed.
    if (!CanAuthenticate() || login->CurrentUserID() != user) {
        return IAuthenticator::Send(std::move(request), std::move(cancellation));
    }
    const auto token = [login, user]() -> const backend::AuthorizationToken* {
        return login->CurrentToken() && login->LastLoggedInUserId() == user ? &*login->CurrentToken() : nullptr;
    };
    const auto renew = [login, cancellation]() -> AnyTask { return login->RefreshSession(cancellation); };
    return backend::SendInNameOf({token, renew}, std::move(request), cancellation);
}

}  // namespace hub
