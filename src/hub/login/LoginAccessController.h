#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "hub/core/Session.h"
#include "hub/tokens/ILoginAccessController.h"
#include "hub/tokens/OAuthManager.h"
#include "hub/tokens/SharedLoginStorage.h"
#include "profiles/sync/IProfileStateManager.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {

// The one owner of the family's login. It gets and gives back tokens, signs the requests of the family's services, and
// clears the children of whoever was there before. A token is a login once somebody has put the user's data into the
// session. It does nothing before LoadSession.
class LoginAccessController : public ILoginAccessController, public IAuthenticatorProvider, public engine::Owner {
public:
    using StateManagerFactory = profiles::IProfileStateManagerFactory;
    using CancellationToken = engine::CancellationToken;

    // All that comes as a reference must outlive it.
    LoginAccessController(const backend::OAuthSettings& settings, std::unique_ptr<IOAuthManager> oAuthManager,
                          std::unique_ptr<ISharedLoginStorage> sharedLoginStorage,
                          profiles::ISyncProfileManager& profileManager, Session& session,
                          StateManagerFactory& profileStateManagerFactory, bool bypassSharedLoginStorage);
    ~LoginAccessController() override { End(); }

    CurrentUserEvent& OnCurrentUserChanged() override { return m_OnCurrentUserChanged; }
    AuthenticationEvent& OnSuccessfulAuthentication() override { return m_OnSuccessfulAuthentication; }
    FailureEvent& OnFailedAuthentication() override { return m_OnFailedAuthentication; }
    AuthenticatorEvent& OnAuthenticatorSet() override { return m_OnAuthenticatorSet; }
    // With the text of the failed authentication, right after it.
    FailureEvent OnFailedGetUserInfo;
    engine::Event<> OnAttemptComplete;
    engine::Event<> OnCancelLogin;

    std::optional<std::string> CurrentUserID() const override { return m_Session.Data.userId(); }
    std::optional<std::string> LastLoggedInUserId() const override { return m_LastLoggedInUserId; }
    bool CurrentUserIsStubUser() const override { return LoggedIn() && m_Session.Data.IsStubUser(); }
    std::string PreviousUserID() const override { return m_PreviousUserID; }
    bool PreviousUserWasStubUser() const override { return m_PreviousUserWasStubUser; }
    void SetPreviousUserWasStubUser(bool was) override { m_PreviousUserWasStubUser = was; }
    bool LoggedIn() const override { return !CurrentUserID().value_or("").empty(); }
    bool LoggingIn() const override { return m_AuthenticationInProgress; }
    bool SessionExpired() const override { return !m_CurrentToken || m_CurrentToken->Expired(); }
    const std::optional<AuthorizationToken>& CurrentToken() const override { return m_CurrentToken; }
    void SetCurrentToken(std::optional<AuthorizationToken> token) override { m_CurrentToken = std::move(token); }
    Headers& AdditionalHeadersParameters() override { return m_AdditionalHeadersParameters; }

    // Whoever asks while a refresh is under way gets the same one. It saves the session. An anonymous account is
    // refused only when its device secret is, too.
    engine::Task<AuthorizationToken> RefreshSession(CancellationToken token) override;
    engine::Task<std::optional<AuthorizationToken>> Login(CancellationToken token) override;
    engine::Task<std::string> Logout(CancellationToken token, bool forceLogout, bool destroyLocalSavedata) override;
    // From then on the token is renewed in time, and taken up where a keyring is unlocked only now.
    void LoadSession() override;
    void AttemptAuthenticate() override;
    void CancelAttempt() override;
    // One that doesn't name its user is an error, and changes nothing.
    void SetTokenAndUser(AuthorizationToken newToken) override;

    SharedLoginUsersList GetUsersFromSharedKeystore(bool clearCache, bool validUsersOnly,
                                                    std::string_view backendEnvironment) override;
    void AddUserToSharedKeystore(const SharedLoginUser& user, bool skipValidation) override;
    void RemoveUserFromSharedKeystore(const std::string& uuid) override;
    void ClearSharedKeystore() override;

private:
    bool TakeSavedToken();
    engine::Task<> AwaitLateSecrets();
    void SetAuthenticator();
    void PurgeUserProfiles();
    void EndAttempt();
    void TakeLogin(const AuthorizationToken& token);
    void ReportFailure(const std::string& message);
    engine::Task<AuthorizationToken> RequestRefresh(AuthorizationToken current);
    engine::Task<AuthorizationToken> RequestNewToken(engine::Secret refreshToken);
    engine::Task<> KeepTokenGood();

    engine::Task<> SynchronizeBeforeLogout(std::vector<profiles::ProfilePtr> profiles, CancellationToken token);
    engine::Task<bool> IsRefused();
    engine::Task<> AttemptLogout(CancellationToken token);
    void ClearLocalLoginState();
    void DestroyLocalSavedata(const std::vector<profiles::ProfilePtr>& profiles, bool wereSynchronized);

    // While a login waits for the parent, the token is the new user's already, and all else in the session is not.
    bool IsUserOutdated() const { return CurrentUserID() != m_LastLoggedInUserId; }

    bool IsBypassed(std::string_view operation) const;
    // None while the list is out of reach, and must not be replaced.
    std::optional<SharedLoginUsersList> ReadSharedUsers(std::string_view backendEnvironment);
    // `replacement` may be none.
    void ReplaceSharedUser(const std::string& uuid, const SharedLoginUser* replacement);
    void SaveUsersToSharedKeystore(const SharedLoginUsersList& list);

    const backend::OAuthSettings& m_Settings;
    std::unique_ptr<IOAuthManager> m_OAuthManager;
    std::unique_ptr<ISharedLoginStorage> m_SharedLoginStorage;
    profiles::ISyncProfileManager& m_ProfileManager;
    Session& m_Session;
    StateManagerFactory& m_ProfileStateManagerFactory;
    bool m_BypassSharedLoginStorage;

    CurrentUserEvent m_OnCurrentUserChanged;
    AuthenticationEvent m_OnSuccessfulAuthentication;
    FailureEvent m_OnFailedAuthentication;
    AuthenticatorEvent m_OnAuthenticatorSet;

    std::optional<AuthorizationToken> m_CurrentToken;
    std::optional<std::string> m_LastLoggedInUserId;
    std::string m_PreviousUserID;
    bool m_PreviousUserWasStubUser = false;
    Headers m_AdditionalHeadersParameters;
    std::optional<SharedLoginUsersList> m_CachedSharedUsersList;

    // A Login runs, or has failed and was not cancelled.
    bool m_AuthenticationInProgress = false;
    // The same, for one that AttemptAuthenticate has started.
    bool m_AuthenticationAttempt = false;
    engine::CancellationSource m_Attempt;
    std::optional<engine::Task<AuthorizationToken>> m_Refresh;
    // Whoever has asked for it may be gone by then, and that is no fault.
    std::optional<engine::Task<std::exception_ptr>> m_RefreshFailure;
    engine::Secret m_RefreshedToken;
};

}  // namespace hub
