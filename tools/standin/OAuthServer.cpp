#include "standin/OAuthServer.h"

#include <fmt/core.h>

#include "engine/core/Json.h"
#include "engine/core/Strings.h"

namespace standin {
namespace {

using namespace engine;

std::string RandomText() {
    return Crypto::ToHex(Crypto::RandomBytes(16));
}

// Not the game's own, so that the two can disagree.
std::string ToBase64Url(std::string_view bytes) {
    std::string text = Crypto::ToBase64(bytes);
    std::ranges::replace(text, '+', '-');
    std::ranges::replace(text, '/', '_');
    return text.substr(0, text.find('='));
}

std::string ToToken(const Json& claims) {
    return ToBase64Url(R"({"typ":"JWT","alg":"none"})") + "." + ToBase64Url(claims.dump()) + ".";
}

std::string Digest(std::string_view text) {
    return ToBase64Url(Crypto::Sha256(text));
}

// Of a refresh token and of a device secret.
std::string SessionNameIn(const std::string& token) {
    return token.substr(0, token.find('.'));
}

// With a number that the family's servers add.
[[noreturn]] void Refuse(std::string_view error, std::string_view description, int errorCode = 0) {
    Json refusal{{"error", error}, {"error_description", description}};
    if (errorCode != 0) refusal["errorCode"] = errorCode;
    throw Refusal{HttpStatusCode::BadRequest, refusal.dump()};
}

}  // namespace

WebResponse Page(std::string_view title, std::string_view content) {
    return {.headers = {{"Content-Type", "text/html; charset=utf-8"}},
            .body = fmt::format(R"(<!doctype html><html lang="en"><title>{0}</title>
<body style="max-width:24em;margin:4em auto;font:1.3em/1.8 sans-serif"><h1>{0}</h1>{1}</body></html>)",
                                title, content)};
}

void OAuthServer::RequireCodeRequest(const Call& call) {
    const std::string challenge = call.Query("code_challenge");
    if (call.Query("response_type") != "code" || call.Query("client_id").empty() ||
        !Url::Parse(call.Query("redirect_uri")) ||
        (!challenge.empty() && call.Query("code_challenge_method") != "S256")) {
        Refuse("invalid_request", "This is no request for a code");
    }
}

WebResponse OAuthServer::Redirect(const Call& call, const std::string& user) {
    const std::string redirectUri = call.Query("redirect_uri");
    FormFields answer{{"error", "access_denied"}, {"state", call.Query("state")}};
    if (!user.empty()) answer.front() = {"code", MakeCode(call, user)};
    return {.status = HttpStatusCode::Found,
            .headers = {{"Location", redirectUri + (Contains(redirectUri, "?") ? "&" : "?") + EncodeForm(answer)}}};
}

std::string OAuthServer::MakeCode(const Call& call, const std::string& user) {
    // With characters that a client must decode once, and no more than once.
    const std::string code = "4/+%41" + RandomText();
    m_Codes[code] = {
        {user, call.Query("client_id"), call.Query("scope")}, call.Query("redirect_uri"), call.Query("code_challenge")};
    return code;
}

std::optional<WebResponse> OAuthServer::Answer(const Call& call, const std::string& path) {
    if (call.method != "POST" || (path != "token" && path != "revoke")) return std::nullopt;
    const FormFields fields = DecodeForm(call.body);
    Form form(fields.begin(), fields.end());
    if (form["client_id"].empty()) Refuse("invalid_request", "No client is named");
    if (path == "revoke") return Revoke(form);
    if (form["grant_type"] == "authorization_code") return Exchange(form);
    if (form["grant_type"] == "refresh_token") return Refresh(form);
    if (form["grant_type"] == "urn:ietf:params:oauth:grant-type:token-exchange") return ExchangeDeviceSecret(form);
    Refuse("unsupported_grant_type", "Unsupported grant type");
}

WebResponse OAuthServer::Exchange(Form form) {
    const auto taken = m_Codes.extract(form["code"]);
    if (!taken) Refuse("invalid_grant", "Invalid grant");
    const Code& code = taken.mapped();
    if (code.session.client != form["client_id"] || code.redirectUri != form["redirect_uri"] ||
        (!code.challenge.empty() && code.challenge != Digest(form["code_verifier"]))) {
        Refuse("invalid_grant", "Invalid grant");
    }
    return Grant(RandomText(), code.session);
}

WebResponse OAuthServer::Refresh(Form form) {
    // Whoever hasn't got the answer asks again with the token that was replaced.
    constexpr std::time_t kGraceSeconds = 60;
    const std::string name = SessionNameIn(form["refresh_token"]);
    const std::string digest = Digest(form["refresh_token"]);
    const Session* const found = m_Sessions.Find(name);
    const bool isGood = found && found->client == form["client_id"] &&
                        (found->refreshDigest == digest ||
                         (found->formerDigest == digest && Now() <= found->replacedAt + kGraceSeconds));
    if (!isGood) {
        // Somebody else may have it. The device's secret is still good.
        if (found) {
            Session session = *found;
            session.refreshDigest = session.formerDigest = "";
            m_Sessions.Put(name, session);
        }
        Refuse("invalid_grant", "Invalid grant");
    }
    Session session = *found;
    session.refreshDigest = digest;
    return Grant(name, session);
}

// For another app on the device (RFC 8693). The id token tells whose account is wanted.
WebResponse OAuthServer::ExchangeDeviceSecret(Form form) {
    constexpr int kNoDeviceSecret = 214;
    constexpr int kOAuthError = 91;
    if (form["actor_token"].empty()) Refuse("device secret is missing", "No device secret", kNoDeviceSecret);
    const Session* const session = m_Sessions.Find(SessionNameIn(form["actor_token"]));
    if (!session || session->deviceDigest != Digest(form["actor_token"]) || form["subject_token"].empty()) {
        Refuse("invalid grant", "Invalid grant", kOAuthError);
    }
    return Grant(RandomText(), {session->user, form["client_id"], session->scope});
}

// A token that it doesn't know is no error (RFC 7009).
WebResponse OAuthServer::Revoke(Form form) {
    m_Tokens.Revoke(Secret(Split(form["token"], ' ').back()));
    m_Sessions.Remove(SessionNameIn(form["token"]));
    return {};
}

WebResponse OAuthServer::Grant(const std::string& name, Session session) {
    const std::time_t now = Now();
    const Json claims{
        {"sub", session.user}, {"iat", now}, {"exp", now + m_Setting.tokenSeconds}, {"jti", RandomText()}};
    const Secret accessToken(ToToken(claims));
    const std::string refreshToken = name + "." + RandomText();
    Json answer{{"access_token", accessToken.Reveal()},
                {"token_type", "Bearer"},
                {"expires_in", m_Setting.tokenSeconds},
                {"refresh_token", refreshToken},
                {"scope", session.scope}};
    // A refresh leaves the device's secret as it is.
    if (Contains(session.scope, "device_sso") && session.deviceDigest.empty()) {
        const std::string deviceSecret = name + "." + RandomText();
        session.deviceDigest = Digest(deviceSecret);
        answer["id_token"] = ToToken({{"sub", session.user}, {"aud", session.client}});
        answer["device_secret"] = deviceSecret;
    }
    session.formerDigest = std::exchange(session.refreshDigest, Digest(refreshToken));
    session.replacedAt = now;
    m_Tokens.Grant(accessToken, session.user);
    m_Sessions.Put(name, session);
    return JsonAnswer(answer);
}

}  // namespace standin
