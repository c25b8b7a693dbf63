#pragma once

#include <string>

namespace engine {

// Holds any code that a server sends, also one without a name here.
enum class HttpStatusCode {
    None = 0,  // No answer has come.
    OK = 200,
    Created = 201,
    Accepted = 202,
    NoContent = 204,
    MovedPermanently = 301,
    Found = 302,
    SeeOther = 303,
    NotModified = 304,
    TemporaryRedirect = 307,
    PermanentRedirect = 308,
    BadRequest = 400,
    Unauthorized = 401,
    PaymentRequired = 402,
    Forbidden = 403,
    NotFound = 404,
    MethodNotAllowed = 405,
    NotAcceptable = 406,
    RequestTimeout = 408,
    Conflict = 409,
    Gone = 410,
    PreconditionFailed = 412,
    RequestEntityTooLarge = 413,
    RequestUriTooLong = 414,
    UnsupportedMediaType = 415,
    UnprocessableEntity = 422,
    TooManyRequests = 429,
    InternalServerError = 500,
    NotImplemented = 501,
    BadGateway = 502,
    ServiceUnavailable = 503,
    GatewayTimeout = 504,
    HttpVersionNotSupported = 505,
    VariantAlsoNegotiates = 506,
    InsufficientStorage = 507,
};

constexpr int ToNumber(HttpStatusCode code) {
    return static_cast<int>(code);
}

constexpr bool IsSuccessStatusCode(HttpStatusCode code) {
    return ToNumber(code) >= 200 && ToNumber(code) <= 299;
}

// "NotFound", or the number of a code without a name.
std::string ToString(HttpStatusCode code);

}  // namespace engine
