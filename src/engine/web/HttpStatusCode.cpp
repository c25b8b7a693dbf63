#include "engine/web/HttpStatusCode.h"

namespace engine {

std::string ToString(HttpStatusCode code) {
    using enum HttpStatusCode;
    static constexpr std::pair<HttpStatusCode, const char*> kNames[] = {
        {OK, "OK"},
        {Created, "Created"},
        {Accepted, "Accepted"},
        {NoContent, "NoContent"},
        {MovedPermanently, "MovedPermanently"},
        {Found, "Found"},
        {SeeOther, "SeeOther"},
        {NotModified, "NotModified"},
        {TemporaryRedirect, "TemporaryRedirect"},
        {PermanentRedirect, "PermanentRedirect"},
        {BadRequest, "BadRequest"},
        {Unauthorized, "Unauthorized"},
        {PaymentRequired, "PaymentRequired"},
        {Forbidden, "Forbidden"},
        {NotFound, "NotFound"},
        {MethodNotAllowed, "MethodNotAllowed"},
        {NotAcceptable, "NotAcceptable"},
        {RequestTimeout, "RequestTimeout"},
        {Conflict, "Conflict"},
        {Gone, "Gone"},
        {PreconditionFailed, "PreconditionFailed"},
        {RequestEntityTooLarge, "RequestEntityTooLarge"},
        {RequestUriTooLong, "RequestUriTooLong"},
        {UnsupportedMediaType, "UnsupportedMediaType"},
        {UnprocessableEntity, "UnprocessableEntity"},
        {TooManyRequests, "TooManyRequests"},
        {InternalServerError, "InternalServerError"},
        {NotImplemented, "NotImplemented"},
        {BadGateway, "BadGateway"},
        {ServiceUnavailable, "ServiceUnavailable"},
        {GatewayTimeout, "GatewayTimeout"},
        {HttpVersionNotSupported, "HttpVersionNotSupported"},
        {VariantAlsoNegotiates, "VariantAlsoNegotiates"},
        {InsufficientStorage, "InsufficientStorage"},
    };
    for (const auto& [each, name] : kNames) {
        if (each == code) return name;
    }
    return std::to_string(ToNumber(code));
}

}  // namespace engine
