#pragma once

#include <exception>
#include <source_location>
#include <string>
#include <utility>

#include "engine/core/Errors.h"
#include "engine/web/HttpStatusCode.h"

namespace backend {

// There is no session, or none that can be refreshed.
ENGINE_ERROR_KIND(LoginException, engine::Error);

ENGINE_ERROR_KIND(BackendExceptionBase, engine::Error);
// The backend was not reached.
ENGINE_ERROR_KIND(BackendNetworkException, BackendExceptionBase);

// The backend has refused, or its answer can't be used.
class BackendException : public BackendExceptionBase {
public:
    BackendException(engine::HttpStatusCode status, const std::string& message, std::exception_ptr inner = {},
                     std::source_location origin = std::source_location::current())
        : BackendExceptionBase(message, std::move(inner), origin), StatusCode(status) {}

    engine::HttpStatusCode StatusCode;
};

// Whether it comes, however deeply, from a server or cloud that was not reached: then the user had better look at the
// connection.
bool IsNetworkError(const std::exception_ptr& failure);
// For whoever looks after the machine: which server was not reached, and why.
void WarnOfNetworkError(const std::exception_ptr& failure);

}  // namespace backend
