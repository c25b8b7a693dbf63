#include "accounts/sync/ProfileSyncStorageOnStateChanged.h"

namespace accounts {

void ProfileSyncStorageOnStateChanged::Initialize() {
    Synchronizer()->StateManager().Commits().Add(*this, [this](const profiles::CommitPtr&) { OnNext(); });
}

void ProfileSyncStorageOnStateChanged::OnNext() {
    const bool isPlaying = m_ProfileSession.IsPlaying(*Synchronizer()->Entity());
    if (isPlaying && !Synchronizer()->IsSynchronizing()) Synchronizer()->Synchronize();
}

}  // namespace accounts
