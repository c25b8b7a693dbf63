#pragma once

#include <memory>
#include <string>
#include <typeinfo>

#include "engine/core/JsonFwd.h"

namespace framework {

// The base of every value in a store. As a rule that is a `StoredRecord`. A type of no fixed shape writes itself,
// reads itself, and registers beside its code:
//
//     struct Score : framework::StoredObject {
//         engine::Json ToJson() const override;
//         static Score FromJson(const engine::Json& data);  // what it throws marks the file as malformed
//     };
//     const framework::StoredType<Score> storedType{"Score", "Corvane.Duzavur"};
class StoredObject {
public:
    virtual ~StoredObject() = default;
    virtual engine::Json ToJson() const = 0;
};

using StoredObjectPtr = std::shared_ptr<StoredObject>;

// The one registry of stored types. It turns an object into a typed reference, {"type": {…}, "data": …}, and back.
// A reference of a type that nobody registered is kept as it is, so a newer version's data survives an older one.
namespace StoredTypes {

using Reader = StoredObjectPtr (*)(const engine::Json& data);

void Register(const std::type_info& type, const std::string& className, const std::string& nameSpace, Reader read);

// Throws InvalidOperationError for an object whose type was never registered.
engine::Json Write(const StoredObject& object);
StoredObjectPtr Read(const engine::Json& reference);

}  // namespace StoredTypes

// Registers T. Files on players' disks hold the two names, so they never change, whatever T is called in the code.
template <class T>
class StoredType {
public:
    StoredType(const std::string& className, const std::string& nameSpace) {
        StoredTypes::Register(typeid(T), className, nameSpace, [](const engine::Json& data) -> StoredObjectPtr {
            return std::make_shared<T>(T::FromJson(data));
        });
    }
};

}  // namespace framework
