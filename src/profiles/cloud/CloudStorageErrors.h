#pragma once

#include <exception>
#include <source_location>
#include <string>

#include "engine/core/Errors.h"
#include "engine/web/WebRequest.h"
#include "profiles/cloud/Constants.h"

namespace profiles {

using engine::HttpStatusCode;

class CloudStorageExceptionBase : public engine::Error {
public:
    explicit CloudStorageExceptionBase(const std::string& message, std::exception_ptr inner = {},
                                       std::source_location origin = std::source_location::current())
        : Error(message, std::move(inner), origin) {}

    // The failed request behind it, or none.
    const engine::WebError* WebRequestException() const { return engine::ErrorAs<engine::WebError>(Inner()); }
};

// The store has answered, but not as was hoped.
class CloudStorageBackendException : public CloudStorageExceptionBase {
public:
    CloudStorageBackendException(HttpStatusCode status, const std::string& message, std::exception_ptr inner = {},
                                 std::source_location origin = std::source_location::current())
        : CloudStorageExceptionBase(message, std::move(inner), origin), m_Status(status) {}

    HttpStatusCode StatusCode() const { return m_Status; }

private:
    HttpStatusCode m_Status;
};

// No answer has come. A write may have happened all the same.
class CloudStorageNetworkException : public CloudStorageExceptionBase {
public:
    explicit CloudStorageNetworkException(const std::string& message, std::exception_ptr inner = {},
                                          std::source_location origin = std::source_location::current())
        : CloudStorageExceptionBase(message, std::move(inner), origin) {}

    bool IsTimeoutError() const { return std::string_view(what()) == Constants::Error::RequestTimeout; }
};

// For a caller who finds two copies that it can't reconcile; no service raises it.
class CloudStorageConflictException : public CloudStorageExceptionBase {
public:
    explicit CloudStorageConflictException(const std::string& message,
                                           std::source_location origin = std::source_location::current())
        : CloudStorageExceptionBase(message, {}, origin) {}
};

}  // namespace profiles
