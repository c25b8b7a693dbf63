#pragma once

#include "engine/container/Lifecycle.h"
#include "framework/persistence/IDataStorageManager.h"

namespace framework {

// Stands in for the storage manager towards code that exists before the app's container, such as a host.
// It passes calls and events through once it has the real one, and until then does nothing.
class DataStorageManagerScriptableProxy : public IDataStorageManager, public engine::IDisposable {
public:
    void SetImplementation(IDataStorageManager* implementation);
    // Lets go of the manager, which is about to be destroyed.
    void Dispose() override { SetImplementation(nullptr); }

    IFullDataStorage* Get(const std::string& id) const override;
    void SetEnabled(const std::string& id, bool enabled) override;
    void SetDirty(const std::string& id, bool dirty) override;
    void PersistChanges() override;

private:
    IDataStorageManager* m_Implementation = nullptr;
    engine::Subscription m_OnPersisted;
    engine::Subscription m_OnChanged;
};

}  // namespace framework
