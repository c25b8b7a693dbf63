#pragma once

#include <string>
#include <vector>

#include "engine/container/Lifecycle.h"
#include "framework/persistence/IDataStorage.h"
#include "profiles/model/IProfileManager.h"

namespace hub {

// Keeps the family's list of children among the preferences: it is loaded once, and written after each change.
// One that can't be read is set aside under its key with ".bad", and the family starts with an empty list. It also
// notes that there has been a child.
class ProfileManagerStorer : public engine::IInitializable, public engine::IDisposable {
public:
    // Both must outlive it.
    ProfileManagerStorer(std::string key, profiles::IProfileManager& manager, framework::IDataStorage& storage)
        : m_StorageKey(std::move(key)), m_Manager(manager), m_Storage(storage) {}

    void Initialize() override;
    void Load();
    void Save() { Save(*m_Manager.GetState()); }
    void Dispose() override { m_Subscription.Cancel(); }

private:
    void Save(const profiles::ProfileManagerState& state);

    std::string m_StorageKey;
    profiles::IProfileManager& m_Manager;
    framework::IDataStorage& m_Storage;
    engine::Subscription m_Subscription;
};

// Those of a kept list, for whoever needs them before the family has its own.
std::vector<profiles::ProfilePtr> StoredChildren(const std::string& key, framework::IDataStorage& storage);

}  // namespace hub
