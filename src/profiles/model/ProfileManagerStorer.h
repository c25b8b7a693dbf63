#pragma once

#include <string>

#include "engine/container/Lifecycle.h"
#include "framework/persistence/IFullDataStorage.h"
#include "profiles/model/IProfileManager.h"

namespace profiles {

// Loads a manager's list from a store, and from then on puts every change back. The store writes its file in its
// own time. A stored value that is no list is logged, and the host starts with an empty one.
class ProfileManagerStorer : public engine::IInitializable, public engine::IDisposable {
public:
    struct Settings {
        std::string storageKey = "profileManagerState";
        ENGINE_FIELDS(storageKey)
    };

    ProfileManagerStorer(IProfileManager& manager, framework::IFullDataStorage& storage,
                         const Settings* settings = nullptr)
        : m_Manager(manager), m_Storage(storage), m_Settings(settings ? *settings : Settings()) {}

    const std::string& StorageKey() const { return m_Settings.storageKey; }

    void Initialize() override;
    void Load();
    void Dispose() override { m_Subscription.Cancel(); }

private:
    IProfileManager& m_Manager;
    framework::IFullDataStorage& m_Storage;
    Settings m_Settings;
    engine::Subscription m_Subscription;
};

}  // namespace profiles
