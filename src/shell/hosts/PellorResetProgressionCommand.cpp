/*
 * Resets the progression of the child who is playing, stores the result, and reloads the session
 * last, so that the game starts again from what has been saved.
 */
#include "shell/hosts/PellorResetProgressionCommand.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "framework/persistence/DataStorageManager.h"
#include "levels/ProgressionManager.h"
#include "profiles/sessions/ProfileSession.h"

namespace shell {

using namespace engine;

namespace {

// No member, and with no service of the child's context: the reload ends that.
Task<> Reload(profiles::IProfileSession* session) {
    co_await session->Reload();
}

}  // namespace

Task<> PellorResetProgressionCommand::Execute(CancellationToken, framework::Progress) {
    // Has to come before the first Resolve, which needs the child's context. The caller gets the
    // error through the task.
    if (!ProfileContext()) return FailedTask(InvalidOperationError("There is no child whose progress could be reset"));
    auto& session = ProfileContext()->Resolve<profiles::IProfileSession>();
    Log::Info("===> Reset progression for profile " + session.Profile()->ToString());

    auto& progressionManager = ProfileContext()->Resolve<levels::ProgressionManager>();
    progressionManager.Reset();
    progressionManager.Save();
    auto& dataStorageManager = ProfileContext()->Resolve<framework::DataStorageManager>();
    // The storage manager is told by the profile's id whose data has changed, before it persists
    // the changes.
    dataStorageManager.SetDirty(session.Profile()->Id(), true);
    dataStorageManager.PersistChanges();
    return Reload(&session);
}

}  // namespace shell
