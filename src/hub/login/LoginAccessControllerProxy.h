#pragma once

#include <memory>
#include <utility>

#include "engine/container/Lifecycle.h"
#include "hub/tokens/ILoginAccessController.h"

namespace hub {

// Stands for the login from the start, so that services can listen to it before the login itself is made.
// Until an implementation is put in, each call but OnAuthenticatorSet is a MissingObjectError.
class LoginAccessControllerProxy : public ILoginAccessController,
                                   public IAuthenticatorProvider,
                                   public engine::IDisposable {
public:
    const std::shared_ptr<ILoginAccessController>& LoginAccessControllerImplementation() const {
        return m_Implementation;
    }
    void SetLoginAccessControllerImplementation(std::shared_ptr<ILoginAccessController> implementation) {
        m_Implementation = std::move(implementation);
    }
    // Passes on what that one tells from now on. As a rule it is the implementation.
    void SetAuthenticatorProvider(IAuthenticatorProvider& provider);
    void Dispose() override { m_Listening.Cancel(); }

    AuthenticatorEvent& OnAuthenticatorSet() override { return m_OnAuthenticatorSet; }
    CurrentUserEvent& OnCurrentUserChanged() override { return Real().OnCurrentUserChanged(); }
    AuthenticationEvent& OnSuccessfulAuthentication() override { return Real().OnSuccessfulAuthentication(); }
    FailureEvent& OnFailedAuthentication() override { return Real().OnFailedAuthentication(); }

    std::optional<std::string> CurrentUserID() const override { return Real().CurrentUserID(); }
    std::optional<std::string> LastLoggedInUserId() const override { return Real().LastLoggedInUserId(); }
    bool CurrentUserIsStubUser() const override { return Real().CurrentUserIsStubUser(); }
    std::string PreviousUserID() const override { return Real().PreviousUserID(); }
    bool PreviousUserWasStubUser() const override { return Real().PreviousUserWasStubUser(); }
    void SetPreviousUserWasStubUser(bool was) override { Real().SetPreviousUserWasStubUser(was); }
    bool LoggedIn() const override { return Real().LoggedIn(); }
    bool LoggingIn() const override { return Real().LoggingIn(); }
    bool SessionExpired() const override { return Real().SessionExpired(); }
    const std::optional<AuthorizationToken>& CurrentToken() const override { return Real().CurrentToken(); }
    void SetCurrentToken(std::optional<AuthorizationToken> token) override { Real().SetCurrentToken(std::move(token)); }
    Headers& AdditionalHeadersParameters() override { return Real().AdditionalHeadersParameters(); }

    engine::Task<AuthorizationToken> RefreshSession(engine::CancellationToken token) override {
        return Real().RefreshSession(std::move(token));
    }
    engine::Task<std::optional<AuthorizationToken>> Login(engine::CancellationToken token) override {
        return Real().Login(std::move(token));
    }
    engine::Task<std::string> Logout(engine::CancellationToken token, bool forceLogout,
                                     bool destroyLocalSavedata) override {
        return Real().Logout(std::move(token), forceLogout, destroyLocalSavedata);
    }
    void LoadSession() override { Real().LoadSession(); }
    void AttemptAuthenticate() override { Real().AttemptAuthenticate(); }
    void CancelAttempt() override { Real().CancelAttempt(); }
    void SetTokenAndUser(AuthorizationToken newToken) override { Real().SetTokenAndUser(std::move(newToken)); }

    SharedLoginUsersList GetUsersFromSharedKeystore(bool clearCache, bool validUsersOnly,
                                                    std::string_view backendEnvironment) override {
        return Real().GetUsersFromSharedKeystore(clearCache, validUsersOnly, backendEnvironment);
    }
    void AddUserToSharedKeystore(const SharedLoginUser& user, bool skipValidation) override {
        Real().AddUserToSharedKeystore(user, skipValidation);
    }
    void RemoveUserFromSharedKeystore(const std::string& uuid) override { Real().RemoveUserFromSharedKeystore(uuid); }
    void ClearSharedKeystore() override { Real().ClearSharedKeystore(); }

private:
    ILoginAccessController& Real() const {
        if (!m_Implementation) throw engine::MissingObjectError("The hub's login is asked before it was made");
        return *m_Implementation;
    }

    std::shared_ptr<ILoginAccessController> m_Implementation;
    AuthenticatorEvent m_OnAuthenticatorSet;
    engine::Subscription m_Listening;
};

// Whether requests can be made in the user's name. None is logged, and answers no.
bool LoggedInAndSessionNotExpired(const ILoginAccessController* controller);

}  // namespace hub
