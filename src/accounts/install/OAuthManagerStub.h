#pragma once

#include <memory>

#include "backend/oauth/IOAuthManager.h"

namespace accounts {

// Logs everybody in at once, with the token that it was given. Set to fail, it answers nothing, and who waits for it
// waits until they cancel.
class OAuthManagerStub : public backend::IOAuthManager {
public:
    backend::OAuthSettingsPtr Settings() const override { return settings; }
    backend::AuthorizationTokenPtr CurrentToken() const override { return token; }

    void SetCurrentToken(backend::AuthorizationTokenPtr newToken) override { token = std::move(newToken); }
    void Authenticate() override {
        if (!error) AuthorizationTokenReady(token);
    }
    void CancelAuthentication() override { AuthenticationCancelled(); }
    void RefreshToken() override { Authenticate(); }
    void RevokeToken() override { throw engine::InvalidOperationError("Revoking a token is not implemented offline"); }
    IOAuthManager& BaseManager() { return *this; }

    backend::AuthorizationTokenPtr token;
    backend::OAuthSettingsPtr settings = std::make_shared<backend::OAuthSettings>();
    bool error = false;
};

}  // namespace accounts
