#pragma once

#include <memory>

#include "backend/oauth/DeepLinkListener.h"
#include "backend/oauth/IOAuthManager.h"
#include "engine/scene/Component.h"
#include "engine/web/WebRequest.h"

namespace backend {

class OAuthAuthentication;

// Logs in through the browser, refreshes and revokes. A login waits for the user as long as that takes, and hears the
// redirect from the link listener, or on a port of this machine where the redirect address names one.
// Left alone it has no token; once it has one, it never drops it.
class OAuthManager : public engine::Component, public IOAuthManager, public IOAuthOutcomes {
public:
    explicit OAuthManager(DeepLinkListener& deepLinkListener) : m_DeepLinkListener(&deepLinkListener) {}
    // Puts one on the object, with its listener.
    static OAuthManager& AddTo(engine::SceneObject& object);

    DeepLinkListener& Listener() const { return *m_DeepLinkListener; }
    OAuthSettingsPtr Settings() const override { return m_Settings; }
    AuthorizationTokenPtr CurrentToken() const override { return m_Token; }

    void OverrideSettings(OAuthSettingsPtr settings) { m_Settings = std::move(settings); }
    void SetCurrentToken(AuthorizationTokenPtr token) override { m_Token = std::move(token); }
    // Does nothing while a login waits for its redirect.
    void Authenticate() override;
    void RestartAuthentication();
    void CancelAuthentication() override;
    // Without a refresh token it is a LoginException. Each call sends a request: as a rule, use RefreshTokenAsync.
    void RefreshToken() override;
    void RevokeToken() override;
    engine::Subscription WatchLogin(Outcome::Handler handler) override;
    engine::Subscription JoinRefresh(Outcome::Handler handler) override;

    // For every token, refresh and revocation request.
    engine::WebHeaders AdditionalHeadersParameters;
    AuthorizationErrorEvent AuthorizationError;
    RevokeTokenEvent TokenRevokeComplete;
    RevokeTokenErrorEvent TokenRevokeError;

private:
    enum class Phase { Idle, WaitingForRedirect, RequestingToken };

    struct Redirect {
        engine::Secret code;
        std::string state;
    };

    struct Refresh {
        AuthorizationTokenPtr token;
        Outcome ended;
    };

    void OnDestroy() override;

    engine::Task<> RunLogin(engine::CancellationToken cancellation);
    engine::Task<AuthorizationTokenPtr> LogIn(engine::CancellationToken cancellation);
    engine::Task<Redirect> VisitLoginPage(OAuthAuthentication& attempt, engine::CancellationToken cancellation);
    std::shared_ptr<Refresh> NewRefresh();
    engine::Task<> RunRefresh(std::shared_ptr<Refresh> refresh);
    engine::Task<> RunRevocation();
    void Announce(Outcome waiters, AuthorizationTokenPtr token, std::exception_ptr failure);

    engine::Ref<DeepLinkListener> m_DeepLinkListener;
    OAuthSettingsPtr m_Settings = std::make_shared<OAuthSettings>();
    AuthorizationTokenPtr m_Token;
    Phase m_Phase = Phase::Idle;
    engine::CancellationSource m_Login;
    Outcome m_LoginEnded;
    std::vector<std::shared_ptr<Refresh>> m_Refreshes;  // Those under way.
};

}  // namespace backend
