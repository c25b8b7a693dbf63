/*
 * Creates an anonymous account in two requests and can later move its contents to another account.
 * The first request sends a fresh password and a code challenge and brings back an authorization
 * code; the second trades that code, with the matching verifier, for the token. State and proof
 * belong to the service object, so both steps have to run on the same one.
 */
#include "hub/service/StubUserService.h"

#include "backend/oauth/OAuthAuthentication.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/web/Web.h"
#include "hub/core/RequestBuilder.h"

namespace hub {
namespace {

using namespace engine;
using backend::OAuthAuthentication;
using RequestBuilder::BuildRequest;

constexpr int kPasswordLength = 12;
constexpr char PRIMARY_USAGE[] = "social";
constexpr char PRIMARY_USAGE_TYPE[] = "FAMILY";
// By the OpenID standard for native apps, device_sso asks for a device secret that other apps can
// log in with.
constexpr char SCOPE[] = "openid device_sso";

}  // namespace

std::string PasswordGenerator::GeneratePassword(int length) {
    // It has neither a quote nor a backslash, so a password can go into the request's body without
    // escaping.
    constexpr std::string_view kLetters =
        "abcdefghijklmnopqrstuvwxyz0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_<>!:";
    backend::CryptoRandom random;
    std::string password(length, ' ');
    for (char& letter : password) letter = kLetters[random.Next(kLetters.size())];
    return password;
}

StubUserService::StubUserService(std::string oAuthClientId, std::string redirectUri, std::string userDataEndPoint,
                                 std::string tokenEndPoint, int timeout)
    : m_OAuthClientId(std::move(oAuthClientId)),
      m_RedirectUri(std::move(redirectUri)),
      m_UserDataEndPoint(std::move(userDataEndPoint)),
      m_TokenEndPoint(std::move(tokenEndPoint)),
      m_Timeout(timeout) {}

Task<AuthorizationToken> StubUserService::CreateStubUser(CancellationToken token) {
    // The order is fixed, as the second request needs the code from the first. If the first one
    // throws, no token is asked for.
    const AuthenticateData account = co_await RequestAuthorizationCode(token);
    // In this one exchange, that is no token but the code for one.
    co_return co_await GetOAuthTokens(account.access_token, token);
}

Task<AuthenticateData> StubUserService::RequestAuthorizationCode(CancellationToken token) {
    Log::Info("RequestAuthorizationCode");
    WebRequest request =
        BuildRequest("POST",
                     BuildUri(m_UserDataEndPoint + "/stub", {{"client_id", m_OAuthClientId},
                                                             {"redirect_uri", m_RedirectUri},
                                                             {"response_type", "code"},
                                                             {"scope", SCOPE},
                                                             {"state", m_State},
                                                             {"code_challenge", m_Proof.codeChallenge},
                                                             {"code_challenge_method", m_Proof.method}}),
                     m_Timeout);
    // Doubled braces are how fmt writes a single one, so the body begins with {'password':' and
    // ends with 'FAMILY'}. The password exists just for this call and isn't returned, so the token
    // is what gives access to the account afterwards.
    RequestBuilder::AppendJson(
        request, fmt::format("{{'password':'{}','primary_usage':'{}','primary_usage_type':'{}'}}",
                             PasswordGenerator::GeneratePassword(kPasswordLength), PRIMARY_USAGE, PRIMARY_USAGE_TYPE));
    request.redirects = Redirects::WithinServer;
    const WebResponse answer = co_await Web::Send(std::move(request), token);
    co_return OAuthAuthentication::ParseFromJson<AuthenticateData>(answer.body);
}

Task<AuthorizationToken> StubUserService::GetOAuthTokens(Secret authorizationCode, CancellationToken token) {
    Log::Info("GetOAuthTokens");
    WebRequest request = BuildRequest("POST", m_TokenEndPoint, m_Timeout);
    // The redirect address and the client must be the same as in the request for the code. The
    // verifier goes out here for the first time; the server hashes it and compares it with the
    // challenge it got before.
    RequestBuilder::AppendFormData(request, {{"grant_type", "authorization_code"},
                                             {"code", authorizationCode.Reveal()},
                                             {"redirect_uri", m_RedirectUri},
                                             {"client_id", m_OAuthClientId},
                                             {"code_verifier", m_Proof.codeVerifier.Reveal()}});
    request.redirects = Redirects::WithinServer;
    const WebResponse answer = co_await Web::Send(std::move(request), token);
    co_return OAuthAuthentication::ParseFromJson<AuthorizationToken>(answer.body);
}

// The account to be emptied is part of the path, the receiving one is in the query, and the token
// has to be that of the source.
Task<> StubUserService::MigrateStubUser(std::string sourceUserId, Secret sourceUserAccessToken,
                                        std::string destinationUserId, CancellationToken token) {
    Log::Info("MigrateStubUser");
    const std::string url =
        BuildUri(m_UserDataEndPoint + "/stub/" + sourceUserId + "/migrate", {{"destUserId", destinationUserId}});
    WebRequest request = BuildRequest("POST", url, m_Timeout);
    // This assignment replaces the whole set of headers, so one that is added earlier would be
    // lost.
    request.headers = {{"Authorization", "Bearer " + sourceUserAccessToken.Reveal()},
                       {"Content-Type", "application/json"}};
    // The address holds both user ids, but not the token, which travels in a header.
    Log::Info("POST: " + url);
    const WebResponse answer = co_await Web::Send(std::move(request), token);
    // The answer's body isn't read; its status goes to the log and not to the caller.
    Log::Info(fmt::format("MigrateStubUser ended with {}", ToNumber(answer.status)));
}

// With what the address has in its query already.
std::string StubUserService::BuildUri(const std::string& endPoint, const FormFields& parameters) {
    // Without a question mark, find gives npos, and the minimum turns that into the length, so the
    // whole address counts as the path.
    const std::size_t mark = std::min(endPoint.find('?'), endPoint.size());
    FormFields query;
    // Decoded first, because EncodeQuery encodes all fields together and would otherwise encode
    // these twice. "a/b?x=1" with y=2 becomes "a/b?x=1&y=2", the old fields first.
    if (mark < endPoint.size()) query = DecodeForm(endPoint.substr(mark + 1));
    query.insert(query.end(), parameters.begin(), parameters.end());
    return endPoint.substr(0, mark) + "?" + RequestBuilder::EncodeQuery(query);
}

}  // namespace hub
