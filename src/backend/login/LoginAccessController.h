#pragma once

#include <string_view>

#include "backend/login/ILoginAccessController.h"
#include "backend/login/SavedSession.h"
#include "backend/oauth/OAuthenticator.h"
#include "backend/users/IUserService.h"
#include "framework/persistence/IFullDataStorage.h"

namespace backend {

// The session at the account server: a token from the OAuth manager, its user from the backend, both kept for the next
// start. A login or a refresh fails with a LoginAccessException around the cause, and changes no user then.
// Left alone nobody is logged in. A logout revokes nothing, and the manager keeps the token.
class LoginAccessController : public engine::Owner, public ILoginAccessController {
public:
    struct Settings {
        bool sessionDestructionOnEditor = false;
        ENGINE_FIELDS(sessionDestructionOnEditor)
    };

    // `settings` may be none.
    LoginAccessController(IOAuthManager& oAuthManager, IUserService<IUserInfo>& userService,
                          framework::IFullDataStorage& dataStorage, engine::ISecretStore& secrets,
                          const Settings* settings);
    ~LoginAccessController() override;

    UserInfoPtr CurrentUser() const override { return m_CurrentUser; }
    bool LoggedIn() const override { return m_CurrentUser != nullptr; }
    bool LoggingIn() const override { return m_LoggingIn; }
    bool SessionExpired() const override;

    engine::Task<UserInfoPtr> RefreshSession(engine::CancellationToken cancellationToken) override;
    engine::Task<UserInfoPtr> Login(engine::CancellationToken cancellationToken) override;
    engine::Task<UserInfoPtr> Logout(engine::CancellationToken cancellationToken, bool forceLogout) override;
    // One whose secrets are out of reach is an IOError, and is taken up once somebody has unlocked the keyring.
    void LoadSession() override;

private:
    void TakeSession(const std::optional<SavedSession::State>& state);
    engine::Task<> AwaitLateSession();
    engine::Task<UserInfoPtr> FetchUser(engine::CancellationToken cancellation);
    void SetUser(UserInfoPtr user);
    engine::Task<> PersistNewLogin();
    void Persist();
    void LendAuthenticator();
    void TakeAuthenticatorBack();

    IOAuthManager& m_OAuthManager;
    IUserService<IUserInfo>& m_UserService;
    SavedSession m_Saved;
    Settings m_Settings;
    OAuthenticator m_Authenticator;
    UserInfoPtr m_CurrentUser;
    // The current user's. The manager may hold another, of a login that has not found its user.
    AuthorizationTokenPtr m_UsersToken;
    bool m_LoggingIn = false;
    bool m_IsLoginUnsaved = false;
    int m_Logouts = 0;
};

// Makes the browser forget the login, in the way of that platform.
void EndBrowserSession(const OAuthSettings& oauth, LoginAccessController::Settings settings, std::string_view platform);

}  // namespace backend
