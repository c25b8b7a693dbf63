#pragma once

#include <exception>

#include "framework/auth/IAuthenticator.h"

namespace backend::AuthenticatorUtility {

// When not, `failure` is the CannotAuthenticateException that says why.
bool CanAuthenticate(const framework::IAuthenticator* authenticator, std::exception_ptr& failure);
bool CanAuthenticate(const framework::IAuthenticable& service, std::exception_ptr& failure);
// Throws that failure.
void AssertAuthenticationReady(const framework::IAuthenticable& service);

}  // namespace backend::AuthenticatorUtility
