#include "hub/login/LoginAccessControllerProxy.h"

#include "engine/core/Log.h"

namespace hub {

using namespace engine;

void LoginAccessControllerProxy::SetAuthenticatorProvider(IAuthenticatorProvider& provider) {
    m_Listening = provider.OnAuthenticatorSet().Subscribe(
        [this](const AuthenticatorPtr& authenticator) { m_OnAuthenticatorSet(authenticator); });
}

bool LoggedInAndSessionNotExpired(const ILoginAccessController* controller) {
    if (!controller) Log::Error("LoggedInAndSessionValid null controller");
    return controller && controller->LoggedIn() && !controller->SessionExpired();
}

}  // namespace hub
