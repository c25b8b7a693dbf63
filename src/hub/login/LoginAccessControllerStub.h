#pragma once

#include <memory>

#include "hub/core/Session.h"
#include "hub/tokens/ILoginAccessController.h"
#include "hub/tokens/SharedLoginStorage.h"
#include "hub/tokens/StubToken.h"

namespace hub {

// Logs in and out at once, with a token that is good nowhere. It answers its user's id also while nobody is logged in.
class LoginAccessControllerStub : public ILoginAccessController, public IAuthenticatorProvider {
public:
    // The session must outlive it.
    LoginAccessControllerStub(std::unique_ptr<ISharedLoginStorage> sharedLoginStorage, Session& session)
        : m_SharedLoginStorage(std::move(sharedLoginStorage)), m_Session(session) {}

    CurrentUserEvent& OnCurrentUserChanged() override { return m_OnCurrentUserChanged; }
    AuthenticationEvent& OnSuccessfulAuthentication() override { return m_OnSuccessfulAuthentication; }
    FailureEvent& OnFailedAuthentication() override { return m_OnFailedAuthentication; }
    AuthenticatorEvent& OnAuthenticatorSet() override { return m_OnAuthenticatorSet; }

    std::optional<std::string> CurrentUserID() const override { return userId; }
    std::optional<std::string> LastLoggedInUserId() const override { return userId; }
    bool CurrentUserIsStubUser() const override { return currentUserIsStubUser; }
    std::string PreviousUserID() const override { return previousUserID; }
    bool PreviousUserWasStubUser() const override { return m_PreviousUserWasStubUser; }
    void SetPreviousUserWasStubUser(bool was) override { m_PreviousUserWasStubUser = was; }
    bool LoggedIn() const override { return m_LoggedIn; }
    bool LoggingIn() const override { return false; }
    bool SessionExpired() const override { return false; }
    const std::optional<AuthorizationToken>& CurrentToken() const override { return m_CurrentToken; }
    void SetCurrentToken(std::optional<AuthorizationToken> token) override { m_CurrentToken = std::move(token); }
    Headers& AdditionalHeadersParameters() override { return m_AdditionalHeadersParameters; }

    // These fail in the call itself when the login is in no state for them.
    engine::Task<AuthorizationToken> RefreshSession(engine::CancellationToken token) override;
    engine::Task<std::optional<AuthorizationToken>> Login(engine::CancellationToken token) override;
    engine::Task<std::string> Logout(engine::CancellationToken token, bool forceLogout,
                                     bool destroyLocalSavedata) override;
    void LoadSession() override { m_LoggedIn = !m_Session.Data.userId().value_or("").empty(); }
    void AttemptAuthenticate() override { Login({}); }
    void CancelAttempt() override {}
    // The current token stays.
    void SetTokenAndUser(AuthorizationToken newToken) override;

    // Whatever it is asked, it reads and answers the whole list. A store without a text is an error.
    SharedLoginUsersList GetUsersFromSharedKeystore(bool clearCache, bool validUsersOnly,
                                                    std::string_view backendEnvironment) override;
    void AddUserToSharedKeystore(const SharedLoginUser&, bool) override {}
    void RemoveUserFromSharedKeystore(const std::string&) override {}
    void ClearSharedKeystore() override {}

    std::string userId = kStubUserId;
    std::string previousUserID;
    bool currentUserIsStubUser = false;

private:
    AuthorizationToken Grant() const;

    std::unique_ptr<ISharedLoginStorage> m_SharedLoginStorage;
    Session& m_Session;
    CurrentUserEvent m_OnCurrentUserChanged;
    AuthenticationEvent m_OnSuccessfulAuthentication;
    FailureEvent m_OnFailedAuthentication;
    AuthenticatorEvent m_OnAuthenticatorSet;
    bool m_PreviousUserWasStubUser = false;
    bool m_LoggedIn = false;
    std::optional<AuthorizationToken> m_CurrentToken;
    Headers m_AdditionalHeadersParameters;
};

}  // namespace hub
