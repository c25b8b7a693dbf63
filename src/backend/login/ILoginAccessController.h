#pragma once

#include "backend/users/UserInfo.h"
#include "engine/core/Errors.h"
#include "engine/core/Event.h"
#include "engine/tasks/Task.h"

namespace backend {

// As a rule the cause is inside it: ask `FindError`.
ENGINE_ERROR_KIND(LoginAccessException, engine::Error);

// With none after a logout.
using LoginAccessUserCallback = engine::Event<UserInfoPtr>;

// The login session: who is logged in, and the ways in and out.
class ILoginAccessController {
public:
    virtual ~ILoginAccessController() = default;

    virtual UserInfoPtr CurrentUser() const = 0;
    virtual bool LoggedIn() const = 0;
    virtual bool LoggingIn() const = 0;
    virtual bool SessionExpired() const = 0;

    virtual engine::Task<UserInfoPtr> RefreshSession(engine::CancellationToken cancellationToken) = 0;
    virtual engine::Task<UserInfoPtr> Login(engine::CancellationToken cancellationToken) = 0;
    // Answers the user who has left.
    virtual engine::Task<UserInfoPtr> Logout(engine::CancellationToken cancellationToken, bool forceLogout) = 0;
    // Goes on with the stored session, if there is one, and asks no server.
    virtual void LoadSession() = 0;

    LoginAccessUserCallback OnCurrentUserChanged;
};

bool LoggedInAndSessionValid(const ILoginAccessController& controller);
// Asks the server only when the session has expired. With nobody logged in, it fails with a LoginException.
engine::Task<UserInfoPtr> CheckOrRefreshSession(ILoginAccessController& controller,
                                                engine::CancellationToken cancellationToken);

}  // namespace backend
