#pragma once

#include <string>

#include "backend/oauth/AuthorizationToken.h"
#include "engine/core/Errors.h"
#include "engine/core/Event.h"

namespace backend {

// The account server has refused, or the redirect is not that of our login.
ENGINE_ERROR_KIND(OAuthException, engine::Error);

// What a token endpoint says in place of a token.
struct JsonError {
    std::string error;
    std::string error_description;
    ENGINE_FIELDS(error, error_description)
};

// The code, and the state that came with it.
using AuthorizationCodeEvent = engine::Event<const engine::Secret&, const std::string&>;
using AuthorizationTokenEvent = engine::Event<AuthorizationTokenPtr>;
using AuthorizationErrorEvent = engine::Event<const std::string&>;
using AuthenticationEvent = engine::Event<>;
using RevokeTokenEvent = engine::Event<>;
using RevokeTokenErrorEvent = engine::Event<const std::string&>;

}  // namespace backend
