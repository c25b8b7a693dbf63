#pragma once

#include <variant>

#include "engine/tasks/Task.h"
#include "framework/core/Result.h"
#include "hub/login/AuthorizationToken.h"
#include "hub/login/SharedLogin.h"

namespace hub {

class TovariFamilyManager;

// Turns what proves an account into a login: it fetches the account's data, brings the children in step and tells the
// maker's other apps. Whoever calls it in the wrong state, or without internet, gets an InvalidLoginOperationException
// at once. Any other failure is shown to the user first, who may try again; then the login may stand all the same.
class LoginService : public engine::Owner {
public:
    using Result = framework::Result<std::monostate>;

    // The manager must outlive it.
    explicit LoginService(TovariFamilyManager& manager) : m_Manager(manager) {}
    ~LoginService() { End(); }

    // Makes an anonymous account. Unless it is told otherwise, only while nobody is logged in.
    engine::Task<> CreateStubUser(engine::CancellationToken token, bool bypassLoginCheck);
    // An anonymous account gives way to it, another one doesn't.
    engine::Task<> LoginWithSharedLoginUser(SharedLoginUser sharedLoginUser, engine::CancellationToken token);
    // The same, and never fails. A retry that has logged the account in is a success.
    engine::Task<Result> LoginWithSharedLoginUserResult(SharedLoginUser sharedLoginUser,
                                                        engine::CancellationToken token);
    engine::Task<> LoginWithBrowserToken(AuthorizationToken token, engine::CancellationToken cancellationToken);
    // Logs the present account in once more, for its newest data.
    engine::Task<> RefreshLogin();
    engine::Task<> RefreshUserData(engine::CancellationToken token);

private:
    engine::Task<> ContinueLogin(AuthorizationToken token, engine::CancellationToken cancellationToken);
    engine::Task<> GetUserData();

    TovariFamilyManager& m_Manager;
};

}  // namespace hub
