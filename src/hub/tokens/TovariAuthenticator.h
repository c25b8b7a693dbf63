#pragma once

#include "framework/auth/IAuthenticator.h"
#include "hub/tokens/ILoginAccessController.h"

namespace hub {

// Signs requests with the token that the login has at that moment, if it has one. `Send` renews it.
class TovariAuthenticator final : public framework::IAuthenticator {
public:
    // The controller must outlive it.
    explicit TovariAuthenticator(ILoginAccessController& loginAccessController)
        : m_LoginAccessController(loginAccessController) {}

    bool CanAuthenticate() const override { return m_LoginAccessController.CurrentToken().has_value(); }
    void AuthenticateRequestHeaders(engine::WebHeaders& headers) const override {
        const auto& token = m_LoginAccessController.CurrentToken();
        if (!token || token->access_token.IsEmpty()) return;
        headers.Add("Authorization", "Bearer " + token->access_token.Reveal());
    }
    engine::Task<engine::WebResponse> Send(engine::WebRequest request, engine::CancellationToken cancellation) override;

private:
    ILoginAccessController& m_LoginAccessController;
};

}  // namespace hub
