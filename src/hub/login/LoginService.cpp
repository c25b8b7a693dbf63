#include "hub/login/LoginService.h"

#include "engine/core/Log.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/views/SpinnerView.h"
#include "hub/core/Session.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilyProductSettings.h"
#include "hub/login/ILoginAccessController.h"
#include "hub/login/LoginException.h"
#include "hub/service/ITovariFamilyService.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {

using namespace engine;

Task<> LoginService::CreateStubUser(CancellationToken token, bool bypassLoginCheck) {
    Log::Info("LoginService.CreateStubUser");
    if (!bypassLoginCheck && m_Manager.LoginAccessController->LoggedIn()) {
        throw InvalidLoginOperationException("Can't create stub user if already Logged In. Please Logout first.");
    }
    if (!m_Manager.IsInternetReachable()) {
        throw InvalidLoginOperationException("Must have internet to Create Stub User.");
    }
    const AuthorizationToken account = co_await m_Manager.Service->CreateStubUser({});
    Log::Info("New stub user created.");
    co_await ContinueLogin(account, token);
}

Task<> LoginService::LoginWithSharedLoginUser(SharedLoginUser sharedLoginUser, CancellationToken token) {
    Log::Info("LoginService.LoginWithSharedLoginUser");
    const SharedLoginOauthData known = sharedLoginUser.oauth.value_or(SharedLoginOauthData());
    const AuthorizationToken account = co_await m_Manager.Service->SharedLoginTokenExchange(
        known.id_token, known.device_secret, m_Manager.Settings->oauthClientIdMobile);
    co_await ContinueLogin(account, token);
}

Task<LoginService::Result> LoginService::LoginWithSharedLoginUserResult(SharedLoginUser sharedLoginUser,
                                                                        CancellationToken token) {
    try {
        co_await LoginWithSharedLoginUser(sharedLoginUser, token);
        co_return Result(std::monostate());
    } catch (const Error&) {
        co_return Result(std::current_exception());
    }
}

Task<> LoginService::LoginWithBrowserToken(AuthorizationToken token, CancellationToken cancellationToken) {
    Log::Info("LoginService.LoginWithBrowserToken");
    co_await ContinueLogin(token, cancellationToken);
}

Task<> LoginService::RefreshLogin() {
    const ILoginAccessController& login = *m_Manager.LoginAccessController;
    const auto& token = login.CurrentToken() ? login.CurrentToken() : m_Manager.Session->Data.token;
    if (!login.LoggedIn() || !token) {
        throw InvalidLoginOperationException("Can't refresh login if not logged in! Please Login First.");
    }
    return LoginWithBrowserToken(*token, {});
}

Task<> LoginService::RefreshUserData(CancellationToken) {
    return GetUserData();
}

Task<> LoginService::ContinueLogin(AuthorizationToken token, CancellationToken cancellationToken) {
    Log::Info("ContinueLogin");
    token.Refresh(token);
    m_Manager.LoginAccessController->SetTokenAndUser(token);
    co_await GetUserData();
    if (!m_Manager.LoginAccessController->CurrentUserIsStubUser()) {
        co_await m_Manager.ProfileManager->Synchronize(cancellationToken);
    }
}

Task<> LoginService::GetUserData() {
    const std::string user = m_Manager.LoginAccessController->LastLoggedInUserId().value_or("");
    const std::optional<UserData> data = co_await m_Manager.Service->GetUserData(user).Last();
    if (!data) throw LoginException("Get user data failed.", true, true, true);
    m_Manager.Session->Data.userData = data;
    m_Manager.Session->Save();
}

}  // namespace hub
