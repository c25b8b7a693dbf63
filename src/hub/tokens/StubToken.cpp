/*
 * Builds a fixed, unsigned token whose header and payload are real Base64url JSON.
 */
#include "hub/tokens/StubToken.h"

#include "backend/oauth/Pkce.h"

namespace hub {

using namespace engine;

AuthorizationToken MakeStubToken() {
    constexpr std::size_t kLength = 480;
    constexpr int kSeconds = 1234;
    std::string accessToken = backend::Base64Url::Encode(R"({"alg":"none","typ":"JWT"})") + "." +
                              backend::Base64Url::Encode(ToJsonText(JWTTokenDecoder::JWTPayload{.sub = kStubUserId})) +
                              ".";
    // While the text is shorter than kLength, the filler only extends the part after the second
    // dot.
    accessToken.resize(kLength, 'A');
    return {Secret(accessToken), kSeconds, Secret("dummyRefreshToken"), "dummyScope", "dummyTokenType"};
}

}  // namespace hub
