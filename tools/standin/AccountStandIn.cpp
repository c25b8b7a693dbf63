#include "standin/AccountStandIn.h"

#include <fmt/core.h>

#include "engine/core/Json.h"
#include "engine/core/Strings.h"
#include "standin/People.h"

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

std::string Digest(std::string_view text) {
    return ToBase64Url(Crypto::Sha256(text));
}

std::string SessionNameIn(const std::string& refreshToken) {
    return refreshToken.substr(0, refreshToken.find('.'));
}

[[noreturn]] void Refuse(std::string_view error, std::string_view description) {
    throw Refusal{HttpStatusCode::BadRequest, Json{{"error", error}, {"error_description", description}}.dump()};
}

WebResponse Page(std::string_view title, std::string_view content) {
    return {.headers = {{"Content-Type", "text/html; charset=utf-8"}},
            .body = fmt::format(R"(<!doctype html><html lang="en"><title>{0}</title>
<body style="max-width:24em;margin:4em auto;font:1.3em/1.8 sans-serif"><h1>{0}</h1>{1}</body></html>)",
                                title, content)};
}

WebResponse LoginPage(const Call& call) {
    constexpr std::array kRoles{"student", "teacher", "parent"};
    const std::string here = "?" + ReplaceAll(EncodeForm(call.query), "&", "&amp;");
    const std::string wanted = call.Query("user_type");
    std::string list;
    for (const Person& person : kPeople) {
        if (wanted == (person.role == Person::Role::Student ? "user" : "profile")) continue;
        list += fmt::format("<li><a href=\"{}&amp;user={}\">{} {}</a> ({})\n", here, person.id, person.firstName,
                            person.lastName, kRoles.at(static_cast<std::size_t>(person.role)));
    }
    return Page("Who are you?", fmt::format("<ul>\n{}</ul><a href=\"{}&amp;user=nobody\">Refuse</a>", list, here));
}

}  // namespace

void AccountStandIn::Describe(const std::string& origin, Json& deployment) const {
    deployment["BackendSettings"]["oauthSettings"] = {{"authorizationEndpoint", origin + "/oauth/authorize"},
                                                      {"tokenEndpoint", origin + "/oauth/token"},
                                                      {"revokeTokenEndpoint", origin + "/oauth/revoke"},
                                                      {"sessionDestructionEndpoint", origin + "/oauth/logout"},
                                                      {"clientId", "game"}};
}

std::optional<WebResponse> AccountStandIn::Answer(const Call& call) {
    const std::optional<std::string> path = call.PathAfter("/oauth/");
    if (!path) return std::nullopt;
    const std::string order = call.method + " " + *path;
    if (order == "GET authorize") return Authorize(call);
    if (order == "GET logout") return Page("You are logged out", "");
    if (order != "POST token" && order != "POST revoke") return std::nullopt;

    const FormFields fields = DecodeForm(call.body);
    Form form(fields.begin(), fields.end());
    if (form["client_id"].empty()) Refuse("invalid_request", "No client is named");
    if (order == "POST revoke") return Revoke(form);
    if (form["grant_type"] == "authorization_code") return Exchange(form);
    if (form["grant_type"] == "refresh_token") return Refresh(form);
    Refuse("unsupported_grant_type", "Unsupported grant type");
}

WebResponse AccountStandIn::Authorize(const Call& call) {
    const std::string redirectUri = call.Query("redirect_uri");
    const std::string challenge = call.Query("code_challenge");
    if (call.Query("response_type") != "code" || call.Query("client_id").empty() || !Url::Parse(redirectUri) ||
        (!challenge.empty() && call.Query("code_challenge_method") != "S256")) {
        Refuse("invalid_request", "This is no request for a code");
    }
    const std::string user = call.Query("user");
    if (user.empty()) return LoginPage(call);

    FormFields answer{{"error", "access_denied"}, {"state", call.Query("state")}};
    if (std::ranges::count(kPeople, user, &Person::id) > 0) {
        // With characters that a client must decode once, and no more than once.
        const std::string code = "4/+%41" + RandomText();
        m_Codes[code] = {{user, call.Query("client_id"), call.Query("scope")}, redirectUri, challenge};
        answer.front() = {"code", code};
    }
    return {.status = HttpStatusCode::Found,
            .headers = {{"Location", redirectUri + (Contains(redirectUri, "?") ? "&" : "?") + EncodeForm(answer)}}};
}

WebResponse AccountStandIn::Exchange(Form form) {
    const auto taken = m_Codes.extract(form["code"]);
    if (!taken) Refuse("invalid_grant", "Invalid grant");
    const Code& code = taken.mapped();
    if (code.session.client != form["client_id"] || code.redirectUri != form["redirect_uri"] ||
        (!code.challenge.empty() && code.challenge != Digest(form["code_verifier"]))) {
        Refuse("invalid_grant", "Invalid grant");
    }
    return Grant(RandomText(), code.session);
}

WebResponse AccountStandIn::Refresh(Form form) {
    const std::string name = SessionNameIn(form["refresh_token"]);
    const Session* const session = m_Sessions.Find(name);
    if (!session || session->client != form["client_id"] || session->refreshDigest != Digest(form["refresh_token"])) {
        m_Sessions.Remove(name);
        Refuse("invalid_grant", "Invalid grant");
    }
    return Grant(name, *session);
}

// A token that it doesn't know is no error (RFC 7009).
WebResponse AccountStandIn::Revoke(Form form) {
    m_Tokens.Revoke(Secret(Split(form["token"], ' ').back()));
    m_Sessions.Remove(SessionNameIn(form["token"]));
    return {};
}

WebResponse AccountStandIn::Grant(const std::string& name, Session session) {
    const std::time_t now = std::chrono::system_clock::to_time_t(m_Setting.now());
    const Json claims{{"sub", session.user}, {"iat", now}, {"exp", now + kTokenSeconds}, {"jti", RandomText()}};
    const Secret accessToken(ToBase64Url(R"({"typ":"JWT","alg":"none"})") + "." + ToBase64Url(claims.dump()) + ".");
    const std::string refreshToken = name + "." + RandomText();
    m_Tokens.Grant(accessToken, session.user);
    session.refreshDigest = Digest(refreshToken);
    m_Sessions.Put(name, session);
    return JsonAnswer({{"access_token", accessToken.Reveal()},
                       {"token_type", "Bearer"},
                       {"expires_in", kTokenSeconds},
                       {"refresh_token", refreshToken},
                       {"scope", session.scope}});
}

}  // namespace standin
