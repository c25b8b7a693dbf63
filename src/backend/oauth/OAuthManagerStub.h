#pragma once

#include "backend/oauth/IOAuthManager.h"

namespace backend {

// A manager without a server: a login or a refresh at once announces the token that it holds. For a build that tries
// the accounts' way without a server; our offline school has a login of its own.
class OAuthManagerStub : public IOAuthManager {
public:
    explicit OAuthManagerStub(AuthorizationTokenPtr token = {}) : m_Token(std::move(token)) {}

    OAuthSettingsPtr Settings() const override { return std::make_shared<OAuthSettings>(); }
    AuthorizationTokenPtr CurrentToken() const override { return m_Token; }

    void SetCurrentToken(AuthorizationTokenPtr token) override { m_Token = std::move(token); }
    void Authenticate() override {
        if (simulateError) throw engine::Error("Emulated error");
        AuthorizationTokenReady(m_Token);
    }
    void CancelAuthentication() override { AuthenticationCancelled(); }
    void RefreshToken() override { Authenticate(); }
    void RevokeToken() override { throw engine::InvalidOperationError("Revoking a token is not implemented offline"); }

    bool simulateError = false;

private:
    AuthorizationTokenPtr m_Token;
};

// A token that can be declared expired. Whoever holds it as a plain token goes by its times alone.
class AuthorizationTokenStub : public AuthorizationToken {
public:
    AuthorizationTokenStub(engine::Secret accessToken, int expiresIn, engine::Secret refreshToken, std::string scopes,
                           std::string tokenType, bool expired)
        : AuthorizationToken(std::move(accessToken), expiresIn, std::move(refreshToken), std::move(scopes),
                             std::move(tokenType)),
          m_Expired(expired) {}

    bool Expired() const { return m_Expired || AuthorizationToken::Expired(); }
    void SetExpired(bool expired) { m_Expired = expired; }

private:
    bool m_Expired;
};

}  // namespace backend
