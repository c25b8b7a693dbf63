/*
 * Holds a map of stored objects in memory and moves it to and from one file through the storer.
 * Set and the deletions touch the map and the pending sets, then raise OnDataChanged; the file
 * changes in Save, which writes the whole model. Load replaces the model with what the file holds.
 * A typed read that meets a value of the wrong type goes from GetTyped to Reload, which reads the
 * file again and merges it into the live model.
 */
#include "framework/persistence/FileBaseDataStorage.h"

#include <fmt/core.h>

#include "engine/core/Errors.h"
#include "engine/core/Guarded.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"

namespace framework {
namespace {

using namespace engine;

// Registered during static initialization, since StoredTypes::Write throws for a type that it
// doesn't know, and texts are stored under this one.
const StoredType<FileBaseDataStorage::StringWrapper> storedString{"FileBaseDataStorage/StringWrapper",
                                                                  "OZRA.Persistence"};

const StoredObjectPtr& ValueOf(const DataPersistenceObjectModel& model, const std::string& key) {
    const auto found = model.GetData().find(key);
    if (found == model.GetData().end()) throw MissingKeyError(fmt::format("The store has no key \"{}\"", key));
    return found->second;
}

InvalidCastError WrongType(const std::string& key, const std::type_info& wanted, const StoredObject& found) {
    return InvalidCastError(fmt::format("Failed casting data fetching: key:{} TargetType:{} FoundType:{}", key,
                                        TypeName(wanted), TypeName(typeid(found))));
}

}  // namespace

FileBaseDataStorage::FileBaseDataStorage(std::unique_ptr<IObjectFileStorer> storer) : m_Storer(std::move(storer)) {}

std::string FileBaseDataStorage::ToString() const {
    return "FileBaseDataStorage: " + m_Storer->ToString();
}

bool FileBaseDataStorage::HasKey(const std::string& key) const {
    return m_Model.GetData().contains(key);
}

std::vector<std::string> FileBaseDataStorage::GetAllKeys() const {
    std::vector<std::string> keys;
    for (const auto& entry : m_Model.GetData()) keys.push_back(entry.first);
    return keys;
}

// HasKey comes first because Get throws for a missing key. A stored null gives the default too,
// while a value of another type takes the reload path of GetTyped and may end in an
// InvalidCastError.
std::string FileBaseDataStorage::GetString(const std::string& key, const std::string& defaultValue) {
    const auto wrapper = HasKey(key) ? Get<StringWrapper>(key) : nullptr;
    return wrapper ? wrapper->wrapped : defaultValue;
}

StoredObjectPtr FileBaseDataStorage::Get(const std::string& key) const {
    return ValueOf(m_Model, key);
}

void FileBaseDataStorage::SetString(const std::string& key, const std::string& value) {
    Set(key, std::make_shared<StringWrapper>(value));
}

void FileBaseDataStorage::Set(const std::string& key, StoredObjectPtr value) {
    // This copies the pointer, so the model and the pending sets share one object. The move has to
    // stay on the second assignment, or the model's entry would be the only one filled.
    m_Model.GetData()[key] = value;
    m_PendingSets[key] = std::move(value);
    OnDataChanged(*this);
}

void FileBaseDataStorage::DeleteKey(const std::string& key) {
    m_Model.GetData().erase(key);
    m_PendingSets.erase(key);
    OnDataChanged(*this);
}

void FileBaseDataStorage::DeleteAll() {
    m_Model.GetData().clear();
    m_PendingSets.clear();
    OnDataChanged(*this);
}

void FileBaseDataStorage::Save() {
    // The check runs before the storer is called, so when it throws, the file and the pending sets
    // stay as they were.
    if (OnCheckConsistency) OnCheckConsistency(m_Model, "Pre Save");
    m_Storer->SaveObject(m_Model.ToJson(), [this](const std::string& text) { OnDataSaved(*this, text); });
    // Reached only when SaveObject has not thrown; after a failed save the entries remain, and
    // Reload still prefers them to the older values in the file.
    m_PendingSets.clear();
}

void FileBaseDataStorage::Load() {
    // ReadModel throws before the assignment, so a file that can't be read leaves the current
    // model in place.
    m_Model = ReadModel();
    if (OnCheckConsistency) OnCheckConsistency(m_Model, "Post Load");
}

// The template Get casts the result statically, so nothing may be returned here but null or an
// object that `accepts` has approved. Null counts as a value of whatever type is wanted.
StoredObjectPtr FileBaseDataStorage::GetTyped(const std::string& key, const WantedType& wanted) {
    const StoredObjectPtr value = Get(key);
    if (!value || wanted.accepts(*value)) return value;
    Log::Exception(WrongType(key, wanted.type, *value));
    Log::Error("Force reload attempting to recover...");
    return Reload(key, wanted, 1);
}

// Called with 1 retry, this reads the file at most twice: a first mismatch recurses with 0, and a
// second one throws. A key that the file lacks throws in ValueOf, before the model is touched.
StoredObjectPtr FileBaseDataStorage::Reload(const std::string& key, const WantedType& wanted, int remainingRetries) {
    const DataPersistenceObjectModel loaded = ReadModel();
    const StoredObjectPtr value = ValueOf(loaded, key);
    if (value && !wanted.accepts(*value)) {
        const InvalidCastError error = WrongType(key, wanted.type, *value);
        if (remainingRetries == 0) {
            // The caller will start afresh, and its next save overwrites what may be all of a child's progress.
            SetFileAside();
            throw error;
        }
        Log::Error(fmt::format("RemainingRetries: {}", remainingRetries));
        Log::Exception(error);
        return Reload(key, wanted, remainingRetries - 1);
    }

    // Only keys that the model still has are refreshed, so a deleted key doesn't come back. With a
    // and b in the model, a and c in the file and a pending, a keeps its pending value, b stays
    // and c is skipped.
    for (const auto& [loadedKey, loadedValue] : loaded.GetData()) {
        if (!HasKey(loadedKey)) continue;
        const auto pending = m_PendingSets.find(loadedKey);
        m_Model.GetData()[loadedKey] = pending != m_PendingSets.end() ? pending->second : loadedValue;
    }
    m_PendingSets.clear();
    return value;
}

// Load and Reload both read through here, so either sets a malformed file aside before the error
// reaches its caller.
DataPersistenceObjectModel FileBaseDataStorage::ReadModel() {
    try {
        return DataPersistenceObjectModel::FromJson(m_Storer->LoadObject());
    } catch (const FormatError&) {
        SetFileAside();
        throw;
    }
}

void FileBaseDataStorage::SetFileAside() {
    Guarded("setting a malformed store aside", [this] { m_Storer->SetAside(); });
}

FileBaseStorageWithId::FileBaseStorageWithId(std::unique_ptr<IObjectFileStorer> storer, std::string id)
    : FileBaseDataStorage(std::move(storer)), m_Id(std::move(id)) {}

// The storer keeps its default of Reading::Whole, which OnDataSaved depends on: a streaming storer
// never calls back with the text.
FileBaseStorageWithId::FileBaseStorageWithId(const ISerializor& serializer, const std::filesystem::path& path,
                                             std::string id)
    : FileBaseStorageWithId(std::make_unique<ObjectFileStorer>(serializer, path), std::move(id)) {}

}  // namespace framework
