#pragma once

#include <string>

#include "engine/core/Event.h"

namespace framework {

class IFullDataStorage;

// Knows the stores by id and writes those that have changed. Unknown ids are ignored.
class IDataStorageManager {
public:
    using StorageEvent = engine::Event<const std::string&, IFullDataStorage&>;

    StorageEvent onDataModelChanged;
    StorageEvent onDataModelPersisted;

    virtual ~IDataStorageManager() = default;

    virtual IFullDataStorage* Get(const std::string& id) const = 0;
    // A disabled store still notes its changes, but is never written.
    virtual void SetEnabled(const std::string& id, bool enabled) = 0;
    virtual void SetDirty(const std::string& id, bool dirty) = 0;
    // A write that fails is logged and tried again at the next occasion.
    virtual void PersistChanges() = 0;
};

}  // namespace framework
