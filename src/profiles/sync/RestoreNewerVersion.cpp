#include "profiles/sync/RestoreNewerVersion.h"

#include "engine/core/Log.h"
#include "engine/core/ScopeExit.h"
#include "profiles/sync/IProfileStateManager.h"

namespace profiles {

using namespace engine;

bool HasRefusedNewerVersion(const SynchronizerOfProfile& synchronizer) {
    return synchronizer.Fault().Find<ProfileStateSynchronizationException>() != nullptr;
}

Task<> ReloadSession(ProfileSessionPtr session) {
    co_await session->Reload();
}

Task<bool> RestoreNewerVersion(std::string asker, SynchronizerOfProfile* synchronizer, ProfileSessionPtr session,
                               CancellationToken token, std::function<Task<>(ProfileSessionPtr)> reload) {
    session->PlaySession()->Pause();
    // A reload brings a play session of its own, and a quit meanwhile leaves none.
    const ScopeExit playOn([session] {
        if (session->PlaySession() && !session->IsPlaying()) session->PlaySession()->Resume();
    });
    try {
        if (co_await synchronizer->Synchronize(token) != SynchronizationState::Synchronized) co_return false;
        Log::Info("===> " + asker + " for " + synchronizer->ToString() + ": restoring a newer version, reload session");
        co_await reload(session);
        co_return true;
    } catch (const Error& error) {
        LogUnexpected(error);
    } catch (const OperationCancelled& error) {
        // Else the child has logged out meanwhile, or the program ends.
        if (token.IsCancelled()) LogUnexpected(error);
    }
    co_return false;
}

void LogUnexpected(const std::exception& error) {
    Log::Exception(Error(std::string("Unexpected exception: ") + error.what(), std::current_exception()));
}

}  // namespace profiles
