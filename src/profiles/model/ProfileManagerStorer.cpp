#include "profiles/model/ProfileManagerStorer.h"

#include "framework/persistence/DataStorageRecoveryExtensions.h"

namespace profiles {

void ProfileManagerStorer::Initialize() {
    Load();
    m_Subscription = m_Manager.States().Subscribe(
        [this](const ProfileManagerStatePtr& state) { m_Storage.Set(StorageKey(), state); });
}

void ProfileManagerStorer::Load() {
    m_Manager.SetState(framework::GetOrCreateSafe<ProfileManagerState>(m_Storage, StorageKey()));
}

}  // namespace profiles
