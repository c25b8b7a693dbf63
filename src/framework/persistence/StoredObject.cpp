/*
 * Maps C++ types to the names under which their values are stored. StoredType objects fill one
 * list through Register; Write searches it by runtime type, and Read by class name and namespace.
 * What Read can't match becomes a ForeignObject, which Write puts back with its own type and data.
 * A type must therefore be registered before its values are read.
 */
#include "framework/persistence/StoredObject.h"

#include <algorithm>
#include <typeindex>
#include <vector>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Strings.h"

namespace framework::StoredTypes {
namespace {

using engine::Json;

constexpr const char* kModule = "Duzavur";

struct Entry {
    std::type_index type;
    std::string className;
    std::string nameSpace;
    Reader read;
};

// A local static is built on first use, so it exists even when a StoredType in another source file
// registers during static initialization, where the order between files is not fixed.
std::vector<Entry>& Entries() {
    static std::vector<Entry> entries;
    return entries;
}

// A value of a type that this program doesn't know.
struct ForeignObject : StoredObject {
    ForeignObject(const Json& type, const Json& data) : type(type), data(data) {}
    Json ToJson() const override { return data; }

    Json type;
    Json data;
};

Json TypeOf(const StoredObject& object) {
    // Foreign objects have no entry and would fail the search below. Their kept type also
    // preserves the module they came with.
    if (const auto* foreign = dynamic_cast<const ForeignObject*>(&object)) return foreign->type;
    // The match is on the exact runtime type, so a class derived from a registered one needs its
    // own registration.
    const auto entry = std::ranges::find(Entries(), std::type_index(typeid(object)), &Entry::type);
    if (entry == Entries().end()) {
        throw engine::InvalidOperationError(engine::TypeName(typeid(object)) + " is not a registered stored type");
    }
    return {{"class", entry->className}, {"namespace", entry->nameSpace}, {"module", kModule}};
}

}  // namespace

// Duplicates are not refused; both searches take the first match.
void Register(const std::type_info& type, const std::string& className, const std::string& nameSpace, Reader read) {
    Entries().push_back({type, className, nameSpace, read});
}

Json Write(const StoredObject& object) {
    return {{"type", TypeOf(object)}, {"data", object.ToJson()}};
}

StoredObjectPtr Read(const Json& reference) {
    const Json& type = reference.at("type");
    const Json& data = reference.at("data");
    // The module is left out of the comparison: it says who wrote the value, not what it is.
    const auto entry = std::ranges::find_if(Entries(), [&type](const Entry& candidate) {
        return type.at("class") == candidate.className && type.at("namespace") == candidate.nameSpace;
    });
    return entry != Entries().end() ? entry->read(data) : std::make_shared<ForeignObject>(type, data);
}

}  // namespace framework::StoredTypes
