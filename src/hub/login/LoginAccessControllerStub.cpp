#include "hub/login/LoginAccessControllerStub.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"

namespace hub {

using namespace engine;

AuthorizationToken LoginAccessControllerStub::Grant() const {
    const AuthorizationToken token = MakeStubToken();
    m_OnSuccessfulAuthentication(token);
    return token;
}

Task<std::optional<AuthorizationToken>> LoginAccessControllerStub::Login(CancellationToken) {
    if (m_LoggedIn) throw InvalidOperationError("Already logged in");
    m_LoggedIn = true;
    return CompletedTask(std::optional(Grant()));
}

Task<AuthorizationToken> LoginAccessControllerStub::RefreshSession(CancellationToken) {
    if (!m_LoggedIn) throw InvalidOperationError("No logged in");
    return CompletedTask(Grant());
}

Task<std::string> LoginAccessControllerStub::Logout(CancellationToken, bool, bool destroyLocalSavedata) {
    if (!m_LoggedIn) throw InvalidOperationError("No logged in");
    m_LoggedIn = false;
    if (destroyLocalSavedata) m_Session.Data.userData.reset();
    return CompletedTask(userId);
}

void LoginAccessControllerStub::SetTokenAndUser(AuthorizationToken newToken) {
    m_LoggedIn = true;
    m_Session.Data.deviceSecret = newToken.device_secret;
    m_Session.Data.idToken = newToken.id_token;
    m_Session.Data.token = std::move(newToken);
}

SharedLoginUsersList LoginAccessControllerStub::GetUsersFromSharedKeystore(bool, bool, std::string_view) {
    const Secret json = m_SharedLoginStorage->GetUsersListJson();
    if (json.IsEmpty()) throw ArgumentError("The offline list of shared accounts has no text");
    try {
        return SharedLoginUsersList::FromJson(json.Reveal());
    } catch (const Error& error) {
        Log::Error(std::string("unable to parse TestSettings usersListJson:") + error.what());
        return {};
    }
}

}  // namespace hub
