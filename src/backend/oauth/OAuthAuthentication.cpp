#include "backend/oauth/OAuthAuthentication.h"

#include <fmt/core.h>

#include "backend/http/BackendErrors.h"
#include "backend/http/WebRequestBuilder.h"
#include "backend/oauth/Browser.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/web/Web.h"

namespace backend {
namespace {

using namespace engine;

constexpr int kTimeoutSeconds = 10;

// Each takes the place of the value that has its name, or else goes last.
void Override(FormFields& parameters, const FormFields& others) {
    for (const auto& [name, value] : others) {
        auto same = std::ranges::find(parameters, name, &FormFields::value_type::first);
        if (same == parameters.end()) same = parameters.emplace(same, name, "");
        same->second = value;
    }
}

// Not escaped: a deployment writes the values as its server wants them.
std::string QueryOf(const FormFields& parameters) {
    std::vector<std::string> pairs;
    for (const auto& [name, value] : parameters) pairs.push_back(name + "=" + value);
    return Join(pairs, "&");
}

std::string ScopeText(const std::vector<std::string>& scopes) {
    return EscapeUrl(Join(scopes, " "));
}

void AddClient(FormFields& form, const std::string& clientId, const Secret& clientSecret) {
    form.emplace_back("client_id", clientId);
    if (!clientSecret.IsEmpty()) form.emplace_back("client_secret", clientSecret.Reveal());
}

JsonError ErrorIn(const WebResponse& answer) {
    try {
        return FromJsonText<JsonError>(answer.body);
    } catch (const FormatError&) {
        return {};
    }
}

std::string RefusalText(const WebResponse& answer) {
    return fmt::format("Error {} --> {}", ToNumber(answer.status), ErrorIn(answer).error_description);
}

// Only an OAuthException speaks against the session; after the other two, the same request may succeed later.
[[noreturn]] void ThrowByKind(const WebError& error) {
    const std::string text = RefusalText(error.Response());
    if (error.GetKind() != WebError::Kind::Status) throw BackendNetworkException(text, std::current_exception());
    if (error.Status() == HttpStatusCode::TooManyRequests || error.Status() >= HttpStatusCode::InternalServerError) {
        throw BackendException(error.Status(), text, std::current_exception());
    }
    throw OAuthException(text, std::current_exception());
}

}  // namespace

// --- The login page

void OAuthAuthentication::SendAuthorizationRequest(const std::string& redirectURI, const std::string& clientID,
                                                   const std::string& authorizationEndpoint,
                                                   const std::vector<std::string>& scopes,
                                                   const FormFields& additionalAuthorizationParameters) {
    if (m_Settings->disablePKCE) {
        return SendAuthorizationRequestWithoutPKCE(redirectURI, clientID, authorizationEndpoint, scopes,
                                                   additionalAuthorizationParameters);
    }
    const CodeVerifier proof = CodeVerifierGenerator::Create(m_SecureRandom);
    m_CodeVerifier = proof.codeVerifier;
    m_State = NewAuthorizationState(m_SecureRandom);

    FormFields parameters{{"response_type", "code"},
                          {"client_id", clientID},
                          {"code_challenge", proof.codeChallenge},
                          {"code_challenge_method", proof.method},
                          {"state", m_State}};
    if (!redirectURI.empty()) parameters.emplace_back("redirect_uri", redirectURI);
    if (const std::string scope = ScopeText(scopes); !scope.empty()) parameters.emplace_back("scope", scope);
    Override(parameters, additionalAuthorizationParameters);
    OpenURLInBrowser(authorizationEndpoint + (Contains(authorizationEndpoint, "?") ? "&" : "?") + QueryOf(parameters));
}

void OAuthAuthentication::SendAuthorizationRequestWithoutPKCE(const std::string& redirectURI,
                                                              const std::string& clientID,
                                                              const std::string& authorizationEndpoint,
                                                              const std::vector<std::string>& scopes,
                                                              const FormFields& additionalAuthorizationParameters) {
    m_State = NewAuthorizationState(m_SecureRandom);
    FormFields parameters{{"response_type", "code"}, {"scope", ScopeText(scopes)}, {"redirect_uri", redirectURI},
                          {"client_id", clientID},   {"access_type", "offline"},   {"prompt", "consent"}};
    Override(parameters, additionalAuthorizationParameters);
    Override(parameters, {{"state", m_State}});
    OpenURLInBrowser(authorizationEndpoint + "?" + QueryOf(parameters));
}

void OAuthAuthentication::OpenURLInBrowser(const std::string& authorizationRequest) const {
    const bool fullscreen = BrowserUtils::IsEmbedded(*m_Settings, BrowserUtils::kThisPlatform);
    BrowserUtils::PlatformBrowser()->OpenURL(authorizationRequest, /*autoClose=*/false, fullscreen);
}

bool OAuthAuthentication::VerifyAndResetState(const std::string& authorizationState) {
    return m_State.empty() || std::exchange(m_State, "") == authorizationState;
}

// --- Tokens

Task<> OAuthAuthentication::DoTokenRequest(const Secret& code, const std::string& redirectUri,
                                           const std::string& clientId, const Secret& clientSecret,
                                           const std::string& tokenEndpoint) {
    const FormFields form{{"grant_type", "authorization_code"}, {"code", code.Reveal()}, {"redirect_uri", redirectUri}};
    return GetToken(WithProof(form, clientId, clientSecret), tokenEndpoint);
}

Task<> OAuthAuthentication::DoRefreshRequest(const std::string& clientId, const Secret& clientSecret,
                                             const std::string& tokenEndpoint,
                                             const AuthorizationToken& authorizationToken) {
    const FormFields form{{"grant_type", "refresh_token"},
                          {"refresh_token", authorizationToken.refresh_token.Reveal()}};
    return GetToken(WithProof(form, clientId, clientSecret), tokenEndpoint);
}

FormFields OAuthAuthentication::WithProof(FormFields form, const std::string& clientId,
                                          const Secret& clientSecret) const {
    AddClient(form, clientId, clientSecret);
    if (!m_CodeVerifier.IsEmpty()) form.emplace_back("code_verifier", m_CodeVerifier.Reveal());
    return form;
}

Task<> OAuthAuthentication::GetToken(FormFields postDataForm, std::string tokenEndpoint) {
    try {
        m_Token = co_await RequestToken(std::move(postDataForm), std::move(tokenEndpoint));
    } catch (const Error& error) {
        m_Failure = std::current_exception();
        AccountTokenError(error.what());
        co_return;
    }
    m_Failure = nullptr;
    OnAccountTokenReceived(m_Token);
}

Task<AuthorizationTokenPtr> OAuthAuthentication::RequestToken(FormFields form, std::string endpoint) {
    try {
        co_return TokenOf(co_await Post(std::move(endpoint), form, {{"Accept", "application/json"}}));
    } catch (const WebError& error) {
        ThrowByKind(error);
    }
}

AuthorizationTokenPtr OAuthAuthentication::TokenOf(const WebResponse& answer) {
    if (answer.status != HttpStatusCode::OK) throw OAuthException(RefusalText(answer));
    if (const JsonError refusal = ErrorIn(answer); !refusal.error.empty()) {
        throw OAuthException(fmt::format("Error : {}\n{}", refusal.error, refusal.error_description));
    }
    // What is no token comes from something in between, such as a school's filter, and says nothing of the session.
    try {
        auto token = std::make_shared<AuthorizationToken>(ParseFromJson<AuthorizationToken>(answer.body));
        if (!token->access_token.IsEmpty()) return token;
    } catch (const ArgumentError& error) {
        throw BackendNetworkException(error.what(), error.Inner());
    }
    throw BackendNetworkException(ParseFailure(answer.body, typeid(AuthorizationToken)));
}

std::string OAuthAuthentication::ParseFailure(std::string_view data, const std::type_info& type) {
    return fmt::format("OAuthAuthentication : Failed to parse data : ' {} ' into {}", data.size(),
                       Split(TypeName(type), ':').back());
}

void OAuthAuthentication::OnAccountTokenReceived(AuthorizationTokenPtr authorizationToken) {
    authorizationToken->StampIfUnstamped();
    AccountTokenReceived(authorizationToken);
}

AuthorizationTokenPtr OAuthAuthentication::ReceivedToken() const {
    if (m_Failure) std::rethrow_exception(m_Failure);
    return m_Token;
}

// --- Revocation

Task<> OAuthAuthentication::DoRevokeToken(std::string revokeTokenEndpoint, AuthorizationTokenPtr authorizationToken) {
    if (revokeTokenEndpoint.empty()) co_return Log::Error("revokeToken endpoint is null");
    if (!authorizationToken) co_return Log::Info("no token to revoke");
    const Secret bearer("Bearer " + authorizationToken->access_token.Reveal());
    co_await RevokeToken(revokeTokenEndpoint, bearer, "access_token");
    co_await RevokeToken(revokeTokenEndpoint, authorizationToken->refresh_token, "refresh_token");
    Log::Info("RevokeToken complete");
    RevokeTokenComplete();
}

Task<> OAuthAuthentication::RevokeToken(std::string endpoint, Secret token, std::string tokenTypeHint) {
    FormFields form{{"token", token.Reveal()}, {"token_type_hint", tokenTypeHint}};
    AddClient(form, m_Settings->clientId, m_Settings->clientSecret);
    try {
        WebResponse answer = co_await Post(std::move(endpoint), form, {});
        if (answer.status != HttpStatusCode::OK) throw WebError(WebError::Kind::Data, "", std::move(answer));
    } catch (const WebError& error) {
        const std::string text =
            fmt::format("Error revoking {} {} --> {}", tokenTypeHint, ToNumber(error.Status()), error.what());
        RevokeTokenError(text);
        throw WebError(error.GetKind(), text, error.Response());
    }
}

Task<WebResponse> OAuthAuthentication::Post(std::string endpoint, const FormFields& form, WebHeaders headers) const {
    WebRequest request{.method = "POST",
                       .url = std::move(endpoint),
                       .headers = std::move(headers),
                       .body = WebBody::Form(form),
                       .timeout = kTimeoutSeconds,
                       .redirects = Redirects::WithinServer};
    EngineWebRequestExtension::AddExtraHeaders(request, m_Headers);
    return Web::Send(std::move(request));
}

}  // namespace backend
