#include "hub/core/AuthorizationToken.h"

#include "backend/oauth/Pkce.h"
#include "engine/core/Errors.h"
#include "engine/core/Strings.h"

namespace hub {

using namespace engine;

std::string AuthorizationToken::ToString() const {
    const auto tell = [](const Secret& secret) { return secret.IsEmpty() ? "none" : "present"; };
    return fmt::format(
        "- Access token   : {}\n"
        "- Expires in     : {}\n"
        "- Issued at      : {}\n"
        "-                 -> {}\n"
        "- Refresh token  : {}\n"
        "- Scope          : {}\n"
        "- Token type     : {}\n"
        "- ID Token       : {}\n"
        "- Device secret  : {}\n",
        tell(access_token), expires_in, issued_at, IssuedAt().ToInvariantString(), tell(refresh_token), scope,
        token_type, tell(id_token), tell(device_secret));
}

namespace JWTTokenDecoder {

std::optional<std::string> ExtractUserIDFromToken(const Secret& accessToken) {
    JWTHeader header;
    JWTPayload payload;
    Decode(accessToken, header, payload);
    return payload.sub;
}

void Decode(const Secret& accessToken, JWTHeader& header, JWTPayload& payload) {
    const std::vector<std::string> parts = Split(accessToken.Reveal(), '.');
    if (parts.size() != 3) throw ArgumentError("Token must consist from 3 delimited by dot parts");
    header = FromJsonText<JWTHeader>(Base64UrlDecode(parts[0]));
    payload = FromJsonText<JWTPayload>(Base64UrlDecode(parts[1]));
}

std::string Base64UrlDecode(std::string_view segment) {
    if (segment.size() % 4 == 1) throw FormatError("Illegal base64url string!");
    return backend::Base64Url::Decode(segment);
}

}  // namespace JWTTokenDecoder
}  // namespace hub
