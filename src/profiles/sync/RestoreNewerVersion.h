#pragma once

#include <exception>
#include <functional>
#include <string>

#include "profiles/sessions/ProfileSession.h"
#include "profiles/sync/ISynchronizer.h"

namespace profiles {

using SynchronizerOfProfile = ISynchronizer<IProfile>;

// Whether the last synchronisation has failed only because the child was playing: the game refuses a newer save then.
bool HasRefusedNewerVersion(const SynchronizerOfProfile& synchronizer);

engine::Task<> ReloadSession(ProfileSessionPtr session);

// Pauses the play of that child, fetches the save, and reloads the game with it. Answers whether it did; a failure is
// logged. However it ends, the play is not left paused. It outlives the asker, whom the log names: the reload may
// well unload that one's scene. `reload` is for a host that covers the session's `Reload` with something.
engine::Task<bool> RestoreNewerVersion(std::string asker, SynchronizerOfProfile* synchronizer,
                                       ProfileSessionPtr session, engine::CancellationToken token = {},
                                       std::function<engine::Task<>(ProfileSessionPtr)> reload = ReloadSession);

// For an error that must not stop the caller. To be called where it was caught.
void LogUnexpected(const std::exception& error);

}  // namespace profiles
