/*
 * Answers the game's requests to its host when that is the school: leaving ends the current
 * session.
 */
#include "shell/hosts/CorvaneAccountServiceLayer.h"

#include "engine/core/Errors.h"
#include "profiles/sessions/ProfileSessionManager.h"

namespace shell {

void CorvaneAccountServiceLayer::GoToParentArea() {
    if (const profiles::ProfileSessionPtr playing = m_ProfileSessionManager.GetCurrent()) {
        m_ProfileSessionManager.Quit(playing->Profile());
    }
}

engine::Task<> CorvaneAccountServiceLayer::RequestRateApp() {
    // This is no coroutine, so it throws at the call itself, not when the task is awaited.
    throw engine::InvalidOperationError("Rating the app is not implemented in the school");
}

engine::Subscription CorvaneAccountServiceLayer::SetupLanguage(LanguageHandler handler) {
    // Called at once, with no language; the empty subscription has nothing to end.
    handler(std::nullopt);
    return {};
}

}  // namespace shell
