#pragma once

#include <string>

#include "backend/oauth/AuthorizationToken.h"

namespace hub {

// What the family's account servers grant. It is stored and sent as the school's is, but says less about itself.
// Left alone it counts as expired.
struct AuthorizationToken : backend::AuthorizationToken {
    using backend::AuthorizationToken::AuthorizationToken;

    // Of the four secrets, only whether they are there.
    std::string ToString() const;
};

// Reads a signed web token (RFC 7519) that came straight from our account server, so the signature isn't checked.
// Its payload names the account.
namespace JWTTokenDecoder {

struct JWTHeader {
    std::string kid;
    std::string typ;
    std::string alg;
    ENGINE_FIELDS(kid, typ, alg)
};

struct JWTPayload {
    std::optional<std::string> sub;
    std::string iss;
    std::int64_t exp = 0;
    std::int64_t iat = 0;
    std::string jti;
    std::string sid;
    ENGINE_FIELDS(sub, iss, exp, iat, jti, sid)
};

// The payload's "sub", if it has one. A text that isn't three parts is an ArgumentError, a part that can't be decoded
// a FormatError; neither quotes it.
std::optional<std::string> ExtractUserIDFromToken(const engine::Secret& accessToken);
void Decode(const engine::Secret& accessToken, JWTHeader& header, JWTPayload& payload);
std::string Base64UrlDecode(std::string_view segment);

}  // namespace JWTTokenDecoder
}  // namespace hub
