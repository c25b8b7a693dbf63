#pragma once

#include "framework/persistence/IDataStorageManager.h"
#include "framework/persistence/Serializors.h"
#include "hub/profiles/ProfileSyncStorageTriggers.h"
#include "hub/profiles/ProfileSystemInstaller.h"

namespace shell {

// The children's profiles of the family hub, with the game's saves as what is theirs.
class ProfileSystemInstaller final : public hub::ProfileSystemInstaller {
public:
    // Of the second trigger.
    hub::ProfileSyncStorageOnResume::Settings syncStorageOnResumeTriggerSettings;

    // The hub is made before the game's stores, so this stands for them until then.
    explicit ProfileSystemInstaller(std::shared_ptr<framework::IDataStorageManager> dataStorageManager)
        : m_DataStorageManager(std::move(dataStorageManager)) {}

protected:
    std::shared_ptr<profiles::IProfileStateManagerFactory> ResolveProfileStateManagerFactory() override;
    // After each save, and when the child comes back from another program.
    profiles::Triggers ResolveProfileStateSynchronizerTriggers() override;

private:
    std::shared_ptr<framework::IDataStorageManager> m_DataStorageManager;
    framework::JsonUtilitySerializor m_Serializor;
    std::shared_ptr<profiles::IProfileStateManagerFactory> m_Factory;
};

}  // namespace shell
