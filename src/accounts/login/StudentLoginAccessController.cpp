#include "accounts/login/StudentLoginAccessController.h"

#include <fmt/core.h>

#include "accounts/teacher/TeacherMode.h"
#include "engine/core/Log.h"
#include "engine/core/ScopeExit.h"
#include "profiles/sync/IProfileStateManager.h"
#include "profiles/sync/SynchronizationState.h"

namespace accounts {

using namespace engine;

Task<backend::UserInfoPtr> StudentLoginAccessController::Login(CancellationToken cancellationToken) {
    Log::Info("===> Start login for student");
    m_TeacherMode.SetActive(false);
    const backend::UserInfoPtr user = co_await Session().Login(cancellationToken);
    CleanUnwantedProfiles(m_ProfileManager);
    co_return user;
}

Task<backend::UserInfoPtr> StudentLoginAccessController::Logout(CancellationToken cancellationToken, bool forceLogout) {
    Log::Info("===> Logging out student");
    m_DataStorageManager.PersistChanges();
    if (!forceLogout) co_await SynchronizeBeforeLogout(cancellationToken);
    m_UserPlaySessionManager.Quit();
    m_TeacherMode.SetActive(false);
    co_return co_await Session().Logout(cancellationToken, false);
}

Task<> StudentLoginAccessController::SynchronizeBeforeLogout(CancellationToken cancellationToken) {
    // There is none when the first synchronisation after the login has failed.
    const profiles::ProfilePtr profile = m_ProfileManager.Current();
    if (!profile) co_return;

    // Or the game would write the save back after it has left the device.
    m_DataStorageManager.SetEnabled(profile->Id(), false);
    bool hasLeft = false;
    const ScopeExit writeAgain([&] {
        if (!hasLeft) m_DataStorageManager.SetEnabled(profile->Id(), true);
    });
    std::exception_ptr failure;
    try {
        co_await m_ProfileManager.SynchronizedRemove(profile, cancellationToken);
    } catch (...) {
        failure = std::current_exception();
    }
    // The cloud has a newer save, which only the running game has refused.
    if (FindError<profiles::ProfileStateSynchronizationException>(failure)) {
        m_ProfileManager.Remove(profile);
    } else if (failure) {
        cancellationToken.ThrowIfCancelled();
        throw backend::LoginAccessException(fmt::format("Impossible to synchronize: {}", profiles::MessageOf(failure)),
                                            failure);
    }
    hasLeft = true;
}

}  // namespace accounts
