/*
 * Puts the manager's access token on requests as a bearer header, either straight onto a set of
 * headers or by way of `Send`.
 */
#pragma once

#include "backend/oauth/IOAuthManager.h"
#include "framework/auth/IAuthenticator.h"

namespace backend {

// Makes requests in the name of whoever has the manager's current token, which `Send` renews.
class OAuthenticator : public framework::IAuthenticator {
public:
    // The manager isn't owned. It may be null, and then nothing can be authenticated.
    explicit OAuthenticator(IOAuthManager* oauthManager) : m_Manager(oauthManager) {}

    bool CanAuthenticate() const override { return m_Manager && m_Manager->CurrentToken(); }
    void AuthenticateRequestHeaders(engine::WebHeaders& headers) const override {
        if (!CanAuthenticate()) throw framework::CannotAuthenticateException();
        // An Authorization that is there already is refused, not replaced, so a second call on the
        // same headers throws.
        if (headers.Find("Authorization")) throw engine::ArgumentError("The request is authenticated already");
        headers.Add("Authorization", "Bearer " + m_Manager->CurrentToken()->access_token.Reveal());
    }
    engine::Task<engine::WebResponse> Send(engine::WebRequest request, engine::CancellationToken cancellation) override;

private:
    IOAuthManager* m_Manager;
};

}  // namespace backend
