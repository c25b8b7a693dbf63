#include "hub/tokens/OAuthAuthentication.h"

#include "backend/http/WebRequestBuilder.h"
#include "backend/oauth/Browser.h"
#include "backend/oauth/DeepLinkListener.h"
#include "backend/oauth/OAuthHttpListener.h"
#include "engine/app/RealTime.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/tasks/Combine.h"

namespace hub {
namespace {

using namespace engine;
using backend::BrowserUtils::PlatformBrowser;

constexpr int kTimeoutSeconds = 10;

struct Redirect {
    Secret code;
    std::string state;
};

// Brings the redirect to a port of this machine. One without a code is answered, and then it listens on.
class LoopbackRedirects : public Owner {
public:
    LoopbackRedirects(const std::string& redirectUri, AuthTokenListener::Callback callback) {
        if (backend::OAuthHttpListener::CanListenOn(redirectUri)) Listen(Open(redirectUri), redirectUri, callback);
    }
    ~LoopbackRedirects() { End(); }

private:
    using Listener = std::shared_ptr<backend::OAuthHttpListener>;

    static Listener Open(const std::string& redirectUri) {
        const auto listener = std::make_shared<backend::OAuthHttpListener>();
        listener->Initialize(redirectUri, "");
        return listener;
    }

    Task<> Listen(Listener listener, std::string redirectUri, AuthTokenListener::Callback callback) {
        for (;; listener = Open(redirectUri)) {
            listener->AuthCodeReceived.Add(*this, callback);
            try {
                co_return co_await listener->GetAuthCodeAsync();
            } catch (const backend::OAuthException& error) {
                Log::Info(error.what());
            }
        }
    }
};

}  // namespace

// --- The login page

Task<AuthorizationToken> OAuthAuthentication::PerformBrowserAuthentication(Headers headers, CancellationToken token) {
    Log::Info("PerformBrowserAuthentication");
    const backend::CodeVerifier proof = backend::CodeVerifierGenerator::Create(m_SecureRandom);
    const Secret code = co_await RequestAuthorizationCode(proof.codeChallenge, proof.method, token);
    token.ThrowIfCancelled();
    co_return co_await ExchangeAuthorizationCodeForAccessToken(code, proof.codeVerifier, headers, token);
}

Task<Secret> OAuthAuthentication::RequestAuthorizationCode(std::string codeChallenge, std::string codeChallengeMethod,
                                                           CancellationToken token) {
    Log::Info("RequestAuthorizationCode");
    const std::string state = backend::NewAuthorizationState(m_SecureRandom);
    std::optional<Redirect> redirect;
    const auto receive = [&](const Secret& code, const std::string& received) { redirect = {code, received}; };
    DeepLinkManager links;
    links.AddListener(std::make_shared<AuthTokenListener>(receive));
    const LoopbackRedirects loopback(m_Settings.redirectUri, receive);

    const std::string page = AuthorizationRequestBuilder::Build(m_Settings.authorizationEndpoint, m_Settings.clientId,
                                                                state, m_Settings.redirectUri, m_Settings.scope,
                                                                codeChallenge, codeChallengeMethod);
    PlatformBrowser()->OpenURL(page, /*autoClose=*/false, /*fullscreen=*/true);
    const Subscription patience = RealTime::Keep();
    co_await WaitUntil([&] { return redirect || PlatformBrowser()->HasFailed(); }, token);
    if (!redirect) throw OAuthException("No web browser could show the login page");
    VerifyState(state, redirect->state);
    co_return redirect->code;
}

void OAuthAuthentication::VerifyState(const std::string& sent, const std::string& received) {
    if (sent == received) return;
    throw OAuthException(
        "Error: State did not match - If you receive a response with a state that doesn't match, you can infer that "
        "you may be the target of an attack because this is either a response for an unsolicited request or someone "
        "trying to forge the response.");
}

std::string AuthorizationRequestBuilder::Build(std::string_view authorizationEndpoint, std::string_view clientID,
                                               std::string_view state, std::string_view redirectURI,
                                               const std::vector<std::string>& scopes, std::string_view codeChallenge,
                                               std::string_view codeChallengeMethod) {
    std::string url =
        fmt::format("{}{}response_type=code&client_id={}&code_challenge={}&code_challenge_method={}&state={}",
                    authorizationEndpoint, Contains(authorizationEndpoint, "?") ? "&" : "?", clientID, codeChallenge,
                    codeChallengeMethod, state);
    if (!redirectURI.empty()) url += fmt::format("&redirect_uri={}", redirectURI);
    if (!scopes.empty()) url += "&scope=" + EscapeUrl(Join(scopes, " "));
    return url;
}

std::string AuthTokenListener::GetParameterValueFromUrl(std::string_view url, std::string_view parameterName) {
    return backend::DeepLinkListener::GetParameterValueFromUrl(url, parameterName);
}

Task<> AuthTokenListener::OnLaunchWithDeepLink(std::string) {
    return FailedTask(InvalidOperationError("A login doesn't hear the link that has started the program"));
}

Task<> AuthTokenListener::OnDeepLinkActivated(std::string url) {
    const std::string code = GetParameterValueFromUrl(url, "code");
    if (!code.empty() && m_OnAuthorizationCodeReceived) {
        m_OnAuthorizationCodeReceived(Secret(UnescapeUrl(code)), GetParameterValueFromUrl(url, "state"));
    }
    return CompletedTask();
}

// --- Tokens

Task<AuthorizationToken> OAuthAuthentication::ExchangeAuthorizationCodeForAccessToken(Secret authorizationCode,
                                                                                      Secret codeVerifier,
                                                                                      Headers headers,
                                                                                      CancellationToken token) {
    Log::Info("ExchangeAuthorizationCodeForAccessToken");
    FormFields form{{"grant_type", "authorization_code"},
                    {"code", authorizationCode.Reveal()},
                    {"redirect_uri", m_Settings.redirectUri}};
    AddClient(form);
    if (!codeVerifier.IsEmpty()) form.emplace_back("code_verifier", codeVerifier.Reveal());
    return RequestAuthorizationToken(std::move(form), std::move(headers), std::move(token));
}

Task<AuthorizationToken> OAuthAuthentication::RefreshAccessToken(Secret refreshToken, Headers headers,
                                                                 CancellationToken token) {
    Log::Info("RefreshAccessToken");
    FormFields form{{"grant_type", "refresh_token"}, {"refresh_token", refreshToken.Reveal()}};
    AddClient(form);
    return RequestAuthorizationToken(std::move(form), std::move(headers), std::move(token));
}

Task<AuthorizationToken> OAuthAuthentication::RequestAuthorizationToken(FormFields form, Headers headers,
                                                                        CancellationToken token) {
    Log::Info("RequestAuthorizationToken");
    headers["Accept"] = "application/json";
    const WebResponse answer = co_await Post(m_Settings.tokenEndpoint, std::move(form), std::move(headers), token);
    co_return backend::WebRequestBuilder::DeserializeJsonResponse<AuthorizationToken>(answer);
}

// --- Revocation

Task<> OAuthAuthentication::RevokeAuthorizationTokens(std::optional<AuthorizationToken> authorizationToken,
                                                      Headers headers, CancellationToken token) {
    Log::Info("RevokeAuthorizationTokens");
    if (m_Settings.revokeTokenEndpoint.empty()) throw InvalidOperationError("RevokeTokenEndpoint is null");
    if (!authorizationToken) throw InvalidOperationError("AuthorizationToken cannot be null");
    const Secret bearer("Bearer " + authorizationToken->access_token.Reveal());
    co_await WhenAll({RevokeToken(bearer, "access_token", headers, token),
                      RevokeToken(authorizationToken->refresh_token, "refresh_token", headers, token)});
}

Task<> OAuthAuthentication::RevokeToken(Secret revoked, std::string tokenTypeHint, Headers headers,
                                        CancellationToken token) {
    FormFields form{{"token", revoked.Reveal()}, {"token_type_hint", tokenTypeHint}};
    AddClient(form);
    co_await Post(m_Settings.revokeTokenEndpoint, std::move(form), std::move(headers), token);
}

// --- Requests

void OAuthAuthentication::AddClient(FormFields& form) const {
    form.emplace_back("client_id", m_Settings.clientId);
    if (!m_Settings.clientSecret.IsEmpty()) form.emplace_back("client_secret", m_Settings.clientSecret.Reveal());
}

Task<WebResponse> OAuthAuthentication::Post(std::string endpoint, FormFields form, Headers headers,
                                            CancellationToken token) {
    WebRequest request{.method = "POST",
                       .url = std::move(endpoint),
                       .body = WebBody::Form(form),
                       .timeout = kTimeoutSeconds,
                       .redirects = Redirects::WithinServer};
    for (const auto& [name, value] : headers) request.headers.Add(name, value);
    try {
        co_return co_await Web::Send(std::move(request), token);
    } catch (const WebError& error) {
        throw OAuthException(error.what(), std::current_exception());
    }
}

}  // namespace hub
