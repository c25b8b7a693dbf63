#include "engine/web/HttpStatusCode.h"

namespace engine {

std::string ToString(HttpStatusCode code) {
    using enum HttpStatusCode;
    static constexpr std::pair<HttpStatusCode, const char*> kNames[] = {
        {Continue, "Continue"},
        {SwitchingProtocols, "SwitchingProtocols"},
        {OK, "OK"},
        {Created, "Created"},
        {Accepted, "Accepted"},
        {NonAuthoritativeInformation, "NonAuthoritativeInformation"},
        {NoContent, "NoContent"},
        {ResetContent, "ResetContent"},
        {PartialContent, "PartialContent"},
        {MultipleChoices, "MultipleChoices"},
        {MovedPermanently, "MovedPermanently"},
        {Found, "Found"},
        {SeeOther, "SeeOther"},
        {NotModified, "NotModified"},
        {UseProxy, "UseProxy"},
        {Unused, "Unused"},
        {TemporaryRedirect, "TemporaryRedirect"},
        {PermanentRedirect, "PermanentRedirect"},
        {BadRequest, "BadRequest"},
        {Unauthorized, "Unauthorized"},
        {PaymentRequired, "PaymentRequired"},
        {Forbidden, "Forbidden"},
        {NotFound, "NotFound"},
        {MethodNotAllowed, "MethodNotAllowed"},
        {NotAcceptable, "NotAcceptable"},
        {ProxyAuthenticationRequired, "ProxyAuthenticationRequired"},
        {RequestTimeout, "RequestTimeout"},
        {Conflict, "Conflict"},
        {Gone, "Gone"},
        {LengthRequired, "LengthRequired"},
        {PreconditionFailed, "PreconditionFailed"},
        {RequestEntityTooLarge, "RequestEntityTooLarge"},
        {RequestUriTooLong, "RequestUriTooLong"},
        {UnsupportedMediaType, "UnsupportedMediaType"},
        {RequestedRangeNotSatisfiable, "RequestedRangeNotSatisfiable"},
        {ExpectationFailed, "ExpectationFailed"},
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
