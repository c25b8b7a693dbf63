// What the hub reads out of its token. The rest of it is the school's, and tested there.

#include <gmock/gmock.h>

#include "backend/oauth/Pkce.h"
#include "engine/core/Errors.h"
#include "hub/core/AuthorizationToken.h"

namespace {

using namespace engine;
using namespace hub;
using testing::HasSubstr;
using testing::Not;

std::string Part(std::string_view json) {
    return backend::Base64Url::Encode(json);
}

TEST(TokenTest, TheUserIsThePayloadsSubject) {
    // The header's own dot is added here and the payload's dot in each row. The third part may be
    // empty, but the dot before it has to be there.
    const std::string header = Part(R"({"alg":"none"})") + ".";
    struct Row {
        std::string token;
        std::optional<std::string> user;
    };
    // Payloads of every length that Base64 can have, and umlauts that need "-" and "_".
    const Row rows[] = {
        {header + Part(R"({"sub":"7"})") + ".", "7"},
        {header + Part(R"({"sub":"77"})") + ".signature", "77"},
        {header + Part(R"({"sub":"ö?>ü?>"})") + ".", "ö?>ü?>"},
        {header + Part(R"({"iss":"family"})") + ".", std::nullopt},
    };
    // The payloads have 11, 12, 18 and 16 bytes, so the last group of three holds two, three,
    // three and one. A payload without a subject gives no user and is no error.
    for (const Row& row : rows) {
        EXPECT_EQ(JWTTokenDecoder::ExtractUserIDFromToken(Secret(row.token)), row.user);
    }
}

TEST(TokenTest, AnythingButThreeDecodablePartsIsRefused) {
    const auto read = [](std::string token) { JWTTokenDecoder::ExtractUserIDFromToken(Secret(std::move(token))); };
    EXPECT_THROW(read(""), ArgumentError);
    EXPECT_THROW(read("a.b"), ArgumentError);
    EXPECT_THROW(read("a.b.c.d"), ArgumentError);
    // The text e30 is "{}" in Base64Url. A single letter carries only 6 bits and can't make a
    // byte, so the header is decoded as well, although the user's id comes from the payload.
    EXPECT_THROW(read("a.e30."), FormatError);
    EXPECT_THROW(read("e30.?!==."), FormatError);
    // This payload decodes, but into broken JSON, which has to end in the same error type.
    EXPECT_THROW(read("e30." + Part("{") + "."), FormatError);
}

TEST(TokenTest, ItsTextTellsOnlyWhichSecretsThereAre) {
    const AuthorizationToken token(Secret("sesame"), 60, {}, "openid", "Bearer");
    // The text shows plain fields such as the scope, but of a secret only whether it is there.
    EXPECT_THAT(token.ToString(),
                AllOf(HasSubstr("- Access token   : present\n"), HasSubstr("- Refresh token  : none\n"),
                      HasSubstr("- Scope          : openid\n"), Not(HasSubstr("sesame"))));
}

}  // namespace
