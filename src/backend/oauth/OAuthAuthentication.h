#pragma once

#include <string>
#include <vector>

#include "backend/oauth/OAuthEvents.h"
#include "backend/oauth/OAuthSettings.h"
#include "backend/oauth/Pkce.h"
#include "engine/tasks/Task.h"
#include "engine/web/WebRequest.h"

namespace backend {

// One exchange with the account server: a login, a refresh or a revocation. It opens the login page and sends the
// requests, but hears no redirect. Outcomes are told through its events; a request ends with it, or after 10 seconds.
class OAuthAuthentication : public engine::Owner {
public:
    explicit OAuthAuthentication(OAuthSettingsPtr settings, engine::WebHeaders additionalHeadersParameters = {})
        : m_Settings(std::move(settings)), m_Headers(std::move(additionalHeadersParameters)) {}
    virtual ~OAuthAuthentication() { End(); }

    // The error gives only the text's length: the text may hold tokens.
    template <class M>
    static M ParseFromJson(std::string_view data) {
        try {
            return engine::FromJsonText<M>(data);
        } catch (const engine::FormatError&) {
            throw engine::ArgumentError(ParseFailure(data, typeid(M)), std::current_exception());
        }
    }

    // Once a token request has ended: its token, or its failure thrown, with the text of AccountTokenError. That is a
    // BackendNetworkException without a readable answer, a BackendException for 429 and 5xx, else an OAuthException.
    AuthorizationTokenPtr ReceivedToken() const;

    void SendAuthorizationRequest(const std::string& redirectURI, const std::string& clientID,
                                  const std::string& authorizationEndpoint, const std::vector<std::string>& scopes,
                                  const engine::FormFields& additionalAuthorizationParameters = {});
    void SendAuthorizationRequestWithoutPKCE(const std::string& redirectURI, const std::string& clientID,
                                             const std::string& authorizationEndpoint,
                                             const std::vector<std::string>& scopes,
                                             const engine::FormFields& additionalAuthorizationParameters);
    void OpenURLInBrowser(const std::string& authorizationRequest) const;
    // True too when no state is waiting to be checked.
    bool VerifyAndResetState(const std::string& authorizationState);

    engine::Task<> DoTokenRequest(const engine::Secret& code, const std::string& redirectUri,
                                  const std::string& clientId, const engine::Secret& clientSecret,
                                  const std::string& tokenEndpoint);
    engine::Task<> DoRefreshRequest(const std::string& clientId, const engine::Secret& clientSecret,
                                    const std::string& tokenEndpoint, const AuthorizationToken& authorizationToken);
    engine::Task<> GetToken(engine::FormFields postDataForm, std::string tokenEndpoint);
    // These two also fail, with a WebError, when they raise RevokeTokenError.
    engine::Task<> DoRevokeToken(std::string revokeTokenEndpoint, AuthorizationTokenPtr authorizationToken);
    engine::Task<> RevokeToken(std::string endpoint, engine::Secret token, std::string tokenTypeHint);

    AuthorizationTokenEvent AccountTokenReceived;
    AuthorizationErrorEvent AccountTokenError;
    RevokeTokenEvent RevokeTokenComplete;
    RevokeTokenErrorEvent RevokeTokenError;

protected:
    virtual void OnAccountTokenReceived(AuthorizationTokenPtr authorizationToken);

private:
    static std::string ParseFailure(std::string_view data, const std::type_info& type);
    static AuthorizationTokenPtr TokenOf(const engine::WebResponse& answer);

    engine::FormFields WithProof(engine::FormFields form, const std::string& clientId,
                                 const engine::Secret& clientSecret) const;
    engine::Task<engine::WebResponse> Post(std::string endpoint, const engine::FormFields& form,
                                           engine::WebHeaders headers) const;
    engine::Task<AuthorizationTokenPtr> RequestToken(engine::FormFields form, std::string endpoint);

    OAuthSettingsPtr m_Settings;
    engine::WebHeaders m_Headers;
    CryptoRandom m_SecureRandom;
    engine::Secret m_CodeVerifier;
    std::string m_State;
    AuthorizationTokenPtr m_Token;
    std::exception_ptr m_Failure;
};

}  // namespace backend
