#include "backend/login/LoginAccessController.h"

#include "backend/oauth/Browser.h"
#include "engine/app/Application.h"
#include "engine/app/StillMoment.h"
#include "engine/core/Guarded.h"
#include "engine/core/Log.h"
#include "engine/core/ScopeExit.h"
#include "engine/tasks/Combine.h"
#include "engine/tasks/Waits.h"

namespace backend {

using namespace engine;

LoginAccessController::LoginAccessController(IOAuthManager& oAuthManager, IUserService<IUserInfo>& userService,
                                             framework::IFullDataStorage& dataStorage, ISecretStore& secrets,
                                             const Settings* settings)
    : m_OAuthManager(oAuthManager),
      m_UserService(userService),
      m_Saved(dataStorage, secrets),
      m_Settings(settings ? *settings : Settings()),
      m_Authenticator(&oAuthManager) {
    // A refresh may have used up the stored refresh token, so its successor is stored whatever happens next.
    oAuthManager.AuthorizationTokenReady.Add(*this, [this](AuthorizationTokenPtr token) {
        if (LoggedIn() && token == m_UsersToken) Persist();
    });
    Application::Quitting().Add(*this, [this] {
        if (m_IsLoginUnsaved && LoggedIn()) Persist();
    });
}

LoginAccessController::~LoginAccessController() {
    End();
    TakeAuthenticatorBack();
}

bool LoginAccessController::SessionExpired() const {
    const AuthorizationTokenPtr token = m_OAuthManager.CurrentToken();
    return !token || token->Expired();
}

Task<UserInfoPtr> LoginAccessController::Login(CancellationToken cancellationToken) {
    if (m_LoggingIn) throw LoginAccessException("An Authentication Attempt is already running !");
    m_LoggingIn = true;
    const ScopeExit done([this] { m_LoggingIn = false; });
    try {
        co_await AuthenticateAsync(m_OAuthManager, cancellationToken);
        const UserInfoPtr user = co_await FetchUser(cancellationToken);
        SetUser(user);
        PersistNewLogin();
        co_return user;
    } catch (const Error&) {
        throw LoginAccessException("Something went wrong when logging in", std::current_exception());
    }
}

Task<UserInfoPtr> LoginAccessController::RefreshSession(CancellationToken cancellationToken) {
    // A late answer must neither undo a logout, nor put the former user's name on the next one's token.
    const auto requireSameSession = [this, logouts = m_Logouts, token = m_OAuthManager.CurrentToken()] {
        if (m_Logouts != logouts || (token && token != m_OAuthManager.CurrentToken())) throw OperationCancelled();
    };
    try {
        co_await RefreshTokenAsync(m_OAuthManager, cancellationToken);
        requireSameSession();
        const UserInfoPtr user = co_await FetchUser(cancellationToken);
        requireSameSession();
        SetUser(user);
        // Unless a listener has logged out.
        if (LoggedIn()) Persist();
        co_return user;
    } catch (const Error&) {
        throw LoginAccessException("Something went wrong when refreshing", std::current_exception());
    }
}

Task<UserInfoPtr> LoginAccessController::Logout(CancellationToken, bool) {
    if (!LoggedIn()) throw LoginAccessException("No user to sign out");
    ++m_Logouts;
    TakeAuthenticatorBack();
    // A full disk keeps nobody logged in.
    Guarded("deleting the session", [this] { m_Saved.Delete(); });
    const UserInfoPtr former = std::exchange(m_CurrentUser, nullptr);
    OnCurrentUserChanged(nullptr);
    Guarded("ending the browser's session",
            [this] { EndBrowserSession(*m_OAuthManager.Settings(), m_Settings, BrowserUtils::kThisPlatform); });
    co_return former;
}

void LoginAccessController::LoadSession() {
    try {
        TakeSession(m_Saved.Load());
    } catch (const IOError&) {
        AwaitLateSession();
        throw;
    }
}

// Unless somebody else has come meanwhile.
Task<> LoginAccessController::AwaitLateSession() {
    constexpr float kPauseSeconds = 1;
    while (true) {
        co_await Delay(kPauseSeconds);
        if (m_LoggingIn) continue;
        if (LoggedIn() || m_Logouts > 0) co_return;
        try {
            co_return TakeSession(m_Saved.Load());
        } catch (const IOError&) {
        } catch (const Error& error) {
            Log::Exception(error, "loading a late session");
            co_return;
        }
    }
}

void LoginAccessController::TakeSession(const std::optional<SavedSession::State>& state) {
    if (!state) return;
    m_UsersToken = state->token ? std::make_shared<AuthorizationToken>(*state->token) : nullptr;
    m_OAuthManager.SetCurrentToken(m_UsersToken);
    LendAuthenticator();
    m_CurrentUser = state->userInfo;
    OnCurrentUserChanged(m_CurrentUser);
}

Task<UserInfoPtr> LoginAccessController::FetchUser(CancellationToken cancellation) {
    LendAuthenticator();
    const UserInfoPtr user = co_await WithCancellation(m_UserService.GetUserInfo(cancellation), cancellation);
    if (!user) throw MissingObjectError("The backend has answered no user");
    co_return user;
}

void LoginAccessController::SetUser(UserInfoPtr user) {
    m_CurrentUser = user;
    m_UsersToken = m_OAuthManager.CurrentToken();
    OnCurrentUserChanged(user);
}

// Whoever loses it to a power cut before the store is written logs in once more. A refreshed token can't be had again,
// and is stored at once.
Task<> LoginAccessController::PersistNewLogin() {
    m_IsLoginUnsaved = true;
    co_await StillMoment();
    if (m_IsLoginUnsaved && LoggedIn()) Persist();
}

// A session that can't be stored still holds until the game ends.
void LoginAccessController::Persist() {
    m_IsLoginUnsaved = false;
    Guarded("storing the session", [this] {
        m_Saved.Save({m_UsersToken ? std::optional(*m_UsersToken) : std::nullopt, m_CurrentUser});
    });
}

void LoginAccessController::LendAuthenticator() {
    if (!m_UserService.Authenticator()) m_UserService.SetAuthenticator(&m_Authenticator);
}

void LoginAccessController::TakeAuthenticatorBack() {
    if (m_UserService.Authenticator() == &m_Authenticator) m_UserService.SetAuthenticator(nullptr);
}

void EndBrowserSession(const OAuthSettings& oauth, LoginAccessController::Settings settings,
                       std::string_view platform) {
    IBrowser& browser = *BrowserUtils::PlatformBrowser();
    if (BrowserUtils::IsEmbedded(oauth, platform)) return browser.ClearBrowsingData();
    const bool opensPage =
        platform == "editor" ? settings.sessionDestructionOnEditor : platform != "android" && platform != "ios";
    if (opensPage && !oauth.sessionDestructionEndpoint.empty()) {
        browser.OpenURL(oauth.sessionDestructionEndpoint, /*autoClose=*/true, /*fullscreen=*/false);
    }
}

}  // namespace backend
