/*
 * Converts a store's map to and from its JSON document. Reading first builds a table of the
 * referenced objects by id and then joins each key to its object through that table. Writing goes
 * the other way and numbers the values afresh, so ids mean nothing outside their own document.
 */
#include "framework/persistence/DataPersistenceObjectModel.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Strings.h"

namespace framework {
namespace {

using namespace engine;

// The result refers into the document, which has to outlive it.
const Json::array_t& ListOf(const Json& document, const char* name) {
    if (!document.contains(name) || !document[name].is_array()) {
        throw FormatError(fmt::format("Not a store document: it has no list \"{}\"", name));
    }
    return document[name].get_ref<const Json::array_t&>();
}

std::map<Json, StoredObjectPtr> ReadReferences(const Json& document) {
    // The null id is entered beforehand, so a null among the values is found by the same lookup as
    // a number.
    std::map<Json, StoredObjectPtr> objects{{nullptr, nullptr}};
    if (!document.contains("references")) return objects;
    for (const Json& reference : ListOf(document, "references")) {
        try {
            // When an id occurs twice, emplace keeps the first object. A reference without an id
            // throws here too, and ends as a FormatError below.
            objects.emplace(reference.at("id"), StoredTypes::Read(reference));
        } catch (const FormatError& error) {
            throw FormatError(fmt::format("A stored value cannot be read: {}", error.what()));
        } catch (const std::exception& error) {
            // Its message is left out, since it may quote the value.
            throw FormatError("A stored value cannot be read: " + TypeName(typeid(error)));
        }
    }
    return objects;
}

}  // namespace

DataPersistenceObjectModel DataPersistenceObjectModel::FromJson(const Json& document) {
    if (document.is_null()) throw FormatError("BugFix: null model");
    const auto& keys = ListOf(document, "dataKeys");
    const auto& ids = ListOf(document, "dataValues");
    const auto objects = ReadReferences(document);

    DataPersistenceObjectModel model;
    // The shorter list decides: with three keys and two ids, the third key is ignored.
    for (std::size_t i = 0; i < std::min(keys.size(), ids.size()); ++i) {
        const auto object = objects.find(ids[i]);
        if (object == objects.end()) throw FormatError("A stored value names no reference");
        if (!keys[i].is_string()) throw FormatError("A stored key is not a text");
        // emplace changes nothing when the key is there already, and says so in the second part of
        // its result.
        if (!model.m_Data.emplace(keys[i].get<std::string>(), object->second).second) {
            throw FormatError("A stored key occurs twice");
        }
    }
    return model;
}

Json DataPersistenceObjectModel::ToJson() const {
    Json::array_t keys, ids, references;
    for (const auto& [key, value] : m_Data) {
        keys.emplace_back(key);
        if (!value) {
            ids.emplace_back(nullptr);
            continue;
        }
        // Ids count the references written so far, not the keys: an object, a null and another
        // object give 1, null, 2. Keys that share one object get a reference each, so they no
        // longer share it after reading.
        ids.emplace_back(references.size() + 1);
        references.push_back(Json::object({{"id", ids.back()}}));
        references.back().update(StoredTypes::Write(*value));
    }
    return {{"dataKeys", std::move(keys)}, {"dataValues", std::move(ids)}, {"references", std::move(references)}};
}

}  // namespace framework
