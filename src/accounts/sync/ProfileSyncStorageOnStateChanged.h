#pragma once

#include "profiles/sessions/ProfileSessionManager.h"
#include "profiles/sync/ProfileStateCloudSynchronizer.h"

namespace accounts {

// Sends a child's save to the cloud whenever the game has written it. While a synchronisation runs it asks for none;
// the next save will.
class ProfileSyncStorageOnStateChanged
    : public profiles::SynchronizationTrigger<profiles::ProfileStateCloudSynchronizer> {
public:
    explicit ProfileSyncStorageOnStateChanged(profiles::IProfileSessionManager& profileSession)
        : m_ProfileSession(profileSession) {}

protected:
    void Initialize() override;

private:
    void OnNext();

    profiles::IProfileSessionManager& m_ProfileSession;
};

}  // namespace accounts
