/*
 * Decides whether an authenticator can be used, and offers the answer either as a bool with the
 * failure or as an exception. The overloads all lead to the first one.
 */
#include "backend/users/AuthenticatorUtility.h"

#include "engine/core/Errors.h"

namespace backend {

using namespace framework;

bool AuthenticatorUtility::CanAuthenticate(const IAuthenticator* authenticator, std::exception_ptr& failure) {
    // On success `failure` is left untouched, so callers should look at it only after false.
    if (authenticator && authenticator->CanAuthenticate()) return true;
    failure = engine::AsExceptionPtr(
        CannotAuthenticateException(authenticator ? "Authentication is not ready" : "Authenticator is null"));
    return false;
}

bool AuthenticatorUtility::CanAuthenticate(const IAuthenticable& service, std::exception_ptr& failure) {
    return CanAuthenticate(service.Authenticator(), failure);
}

void AuthenticatorUtility::AssertAuthenticationReady(const IAuthenticable& service) {
    if (std::exception_ptr failure; !CanAuthenticate(service, failure)) std::rethrow_exception(failure);
}

}  // namespace backend
