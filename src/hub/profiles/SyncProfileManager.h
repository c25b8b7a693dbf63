#pragma once

#include "framework/persistence/IDataStorage.h"
#include "profiles/sync/IProfileStateManager.h"
#include "profiles/sync/SyncProfileManager.h"

namespace hub {

// The family's list of children. The first child that a parent creates goes on where the nameless player stopped, and
// one that is deleted leaves no save behind.
class SyncProfileManager : public profiles::SyncProfileManager {
public:
    // All must outlive it.
    SyncProfileManager(profiles::IProfileStateManagerFactory& profileStateManagerFactory,
                       profiles::IProfileManager& manager, profiles::IProfileService& service,
                       profiles::ISynchronizerManager<profiles::IProfile>& synchronizerManager,
                       framework::IDataStorage& storage)
        : profiles::SyncProfileManager(manager, service, synchronizerManager),
          m_ProfileStateManagerFactory(profileStateManagerFactory),
          m_Storage(storage) {}
    ~SyncProfileManager() override { End(); }

    ProfileTask SynchronizedCreate(std::string nickname, CancellationToken token) override;
    ProfileTask SynchronizedDelete(profiles::ProfilePtr profile, CancellationToken token) override;

private:
    profiles::IProfileStateManagerFactory& m_ProfileStateManagerFactory;
    framework::IDataStorage& m_Storage;
};

}  // namespace hub
