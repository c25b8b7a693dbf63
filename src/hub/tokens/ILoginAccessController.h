#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Event.h"
#include "engine/tasks/Task.h"
#include "framework/auth/IAuthenticator.h"
#include "hub/core/AuthorizationToken.h"
#include "hub/tokens/SharedLogin.h"

namespace hub {

// The accounts that the maker's apps on this device share.
class ILoginAccessWithSharedKeystoreController {
public:
    virtual ~ILoginAccessWithSharedKeystoreController() = default;

    // The last answer is kept, with its environment, until somebody asks with `clearCache`.
    virtual SharedLoginUsersList GetUsersFromSharedKeystore(bool clearCache, bool validUsersOnly,
                                                            std::string_view backendEnvironment) = 0;
    // In front of the others. One that isn't valid is passed over, unless `skipValidation` says otherwise.
    virtual void AddUserToSharedKeystore(const SharedLoginUser& user, bool skipValidation) = 0;
    virtual void RemoveUserFromSharedKeystore(const std::string& uuid) = 0;
    virtual void ClearSharedKeystore() = 0;
};

// Tells who signs the requests from now on: none after a logout.
class IAuthenticatorProvider {
public:
    using AuthenticatorPtr = std::shared_ptr<framework::IAuthenticator>;
    using AuthenticatorEvent = engine::Event<const AuthenticatorPtr&>;

    virtual ~IAuthenticatorProvider() = default;

    virtual AuthenticatorEvent& OnAuthenticatorSet() = 0;
};

// The login of the family's account. A token alone is no login: that begins when the session has the user's data.
class ILoginAccessController : public ILoginAccessWithSharedKeystoreController {
public:
    using Headers = std::map<std::string, std::string>;
    using CurrentUserEvent = engine::Event<const std::optional<std::string>&>;
    using AuthenticationEvent = engine::Event<const AuthorizationToken&>;
    using FailureEvent = engine::Event<const std::string&>;

    // Whenever a token was taken, with the id that it names.
    virtual CurrentUserEvent& OnCurrentUserChanged() = 0;
    virtual AuthenticationEvent& OnSuccessfulAuthentication() = 0;
    // With a text for the log.
    virtual FailureEvent& OnFailedAuthentication() = 0;

    virtual std::optional<std::string> CurrentUserID() const = 0;
    // Still known after a logout.
    virtual std::optional<std::string> LastLoggedInUserId() const = 0;
    virtual bool CurrentUserIsStubUser() const = 0;
    // Empty when there was none before the present one.
    virtual std::string PreviousUserID() const = 0;
    virtual bool PreviousUserWasStubUser() const = 0;
    virtual void SetPreviousUserWasStubUser(bool was) = 0;
    virtual bool LoggedIn() const = 0;
    virtual bool LoggingIn() const = 0;
    virtual bool SessionExpired() const = 0;
    virtual const std::optional<AuthorizationToken>& CurrentToken() const = 0;
    virtual void SetCurrentToken(std::optional<AuthorizationToken> token) = 0;
    // They go with every request to the account server.
    virtual Headers& AdditionalHeadersParameters() = 0;

    virtual engine::Task<AuthorizationToken> RefreshSession(engine::CancellationToken token) = 0;
    // Through the browser. None when it has failed, which the events have told by then.
    virtual engine::Task<std::optional<AuthorizationToken>> Login(engine::CancellationToken token) = 0;
    // Answers who was logged in. Unless it is forced, it first synchronises every child, and a failure keeps the login.
    virtual engine::Task<std::string> Logout(engine::CancellationToken token, bool forceLogout,
                                             bool destroyLocalSavedata) = 0;
    // Takes the token that the session has.
    virtual void LoadSession() = 0;
    // A login that nobody awaits. While one runs, or has failed and was not cancelled, another is an
    // InvalidLoginOperationException.
    virtual void AttemptAuthenticate() = 0;
    virtual void CancelAttempt() = 0;
    virtual void SetTokenAndUser(AuthorizationToken newToken) = 0;
};

}  // namespace hub
