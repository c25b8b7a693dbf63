#pragma once

#include <memory>
#include <string>
#include <typeinfo>

#include "engine/core/Event.h"
#include "framework/persistence/IDataStorage.h"
#include "framework/persistence/StoredObject.h"

namespace framework {

// A store of live objects by key: Get answers the very object that was set or loaded, and whatever it holds at the
// next Save is written. Only Set and the deletions count as a change, so a caller sets its object again after
// editing it. Nothing reaches the disk before Save, which as a rule the DataStorageManager calls.
class IFullDataStorage : public IDataStorage {
public:
    engine::Event<IFullDataStorage&> OnDataChanged;

    // The store's id among the stores of the manager.
    virtual std::string ToString() const = 0;

    virtual void Set(const std::string& key, StoredObjectPtr value) = 0;
    // The value may be null. A missing key is a MissingKeyError.
    virtual StoredObjectPtr Get(const std::string& key) const = 0;

    // A value of another type is looked for in the file once more, and then is an InvalidCastError.
    // DataStorageRecoveryExtensions.h has the reads that start afresh instead.
    template <class T>
    std::shared_ptr<T> Get(const std::string& key) {
        const auto accepts = [](const StoredObject& value) { return dynamic_cast<const T*>(&value) != nullptr; };
        return std::static_pointer_cast<T>(GetTyped(key, {typeid(T), accepts}));
    }

    virtual void Save() = 0;
    virtual void Load() = 0;

protected:
    struct WantedType {
        const std::type_info& type;
        bool (*accepts)(const StoredObject& value);
    };

    virtual StoredObjectPtr GetTyped(const std::string& key, const WantedType& wanted) = 0;
};

}  // namespace framework
