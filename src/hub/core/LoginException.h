#pragma once

#include "engine/core/Errors.h"

namespace hub {

// A login that has failed, and what the user gets to see of it.
class LoginException : public engine::Error {
public:
    LoginException(const std::string& message, bool exposeMessageToUser, bool retryable, bool logAsException,
                   std::source_location origin = std::source_location::current())
        : Error(message, origin),
          ExposeMessageToUser(exposeMessageToUser),
          Retryable(retryable),
          LogAsException(logAsException) {}
    LoginException(const std::string& message, bool exposeMessageToUser, bool retryable, std::exception_ptr inner,
                   std::source_location origin = std::source_location::current())
        : Error(message, std::move(inner), origin), ExposeMessageToUser(exposeMessageToUser), Retryable(retryable) {}

    const bool ExposeMessageToUser;
    const bool Retryable;
    // Else it is a warning.
    const bool LogAsException = false;
};

// The login is in no state for that. Nothing has been done.
ENGINE_ERROR_KIND(InvalidLoginOperationException, engine::InvalidOperationError);

// Of the login's controller.
ENGINE_ERROR_KIND(LoginAccessException, engine::Error);

}  // namespace hub
