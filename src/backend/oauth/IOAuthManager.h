#pragma once

#include <exception>
#include <functional>

#include "backend/oauth/OAuthEvents.h"
#include "backend/oauth/OAuthSettings.h"
#include "engine/tasks/Task.h"

namespace backend {

// Holds the current token, and gets new ones. The commands return at once; the two functions below await them.
class IOAuthManager {
public:
    virtual ~IOAuthManager() = default;

    virtual OAuthSettingsPtr Settings() const = 0;
    virtual AuthorizationTokenPtr CurrentToken() const = 0;
    virtual void SetCurrentToken(AuthorizationTokenPtr token) = 0;

    virtual void Authenticate() = 0;
    virtual void CancelAuthentication() = 0;
    virtual void RefreshToken() = 0;
    virtual void RevokeToken() = 0;

    // After a login, and after a refresh.
    AuthorizationTokenEvent AuthorizationTokenReady;
    AuthenticationEvent AuthenticationCancelled;
};

// A manager that tells how one login or one refresh has ended, so that nobody waits for a token that won't come,
// or takes another's for theirs. A handler is called once: with the token, or else with the failure.
class IOAuthOutcomes {
public:
    using Outcome = engine::Event<AuthorizationTokenPtr, std::exception_ptr>;

    virtual ~IOAuthOutcomes() = default;

    // Of the next login to end. One that is cancelled doesn't count, as it may be restarted.
    virtual engine::Subscription WatchLogin(Outcome::Handler handler) = 0;
    // Of the current token's refresh, which it starts unless one is under way.
    virtual engine::Subscription JoinRefresh(Outcome::Handler handler) = 0;
};

// Both fail as `OAuthAuthentication::ReceivedToken` does. Cancelling ends the login too, but never the refresh:
// its answer may hold the only refresh token that is still good.
engine::Task<AuthorizationTokenPtr> AuthenticateAsync(IOAuthManager& oAuth,
                                                      engine::CancellationToken cancellationToken);
engine::Task<AuthorizationTokenPtr> RefreshTokenAsync(IOAuthManager& oAuth,
                                                      engine::CancellationToken cancellationToken);

}  // namespace backend
