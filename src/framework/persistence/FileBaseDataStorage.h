#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "framework/persistence/DataPersistenceObjectModel.h"
#include "framework/persistence/IFullDataStorage.h"
#include "framework/persistence/ObjectFileStorer.h"
#include "framework/persistence/StoredRecord.h"

namespace framework {

// A store that is one document in one file. It starts empty and lives in memory between Load and Save.
// A Load that fails leaves the content as it was; if the file was malformed, a copy of it is set aside first.
// The same goes for a file in which a value has not the type that is asked for.
class FileBaseDataStorage : public IFullDataStorage {
public:
    // Lets a text be stored like every other value.
    struct StringWrapper : StoredRecord<StringWrapper> {
        explicit StringWrapper(std::string text = {}) : wrapped(std::move(text)) {}

        std::string wrapped;
        ENGINE_FIELDS(wrapped)
    };

    explicit FileBaseDataStorage(std::unique_ptr<IObjectFileStorer> storer);

    std::string ToString() const override;
    bool HasKey(const std::string& key) const override;
    std::vector<std::string> GetAllKeys() const override;
    std::string GetString(const std::string& key, const std::string& defaultValue) override;
    using IFullDataStorage::Get;
    StoredObjectPtr Get(const std::string& key) const override;

    void SetString(const std::string& key, const std::string& value) override;
    void Set(const std::string& key, StoredObjectPtr value) override;
    void DeleteKey(const std::string& key) override;
    void DeleteAll() override;
    void Save() override;
    void Load() override;
    // Tells the listeners of a change that no Set has made, such as one inside a stored object.
    void NotifyModelChanged() { OnDataChanged(*this); }

    // With the text that has been written.
    engine::Event<IFullDataStorage&, const std::string&> OnDataSaved;
    // Sees the content at "Pre Save" and at "Post Load". What it throws fails that save or load.
    std::function<void(const DataPersistenceObjectModel& model, const std::string& when)> OnCheckConsistency;

private:
    StoredObjectPtr GetTyped(const std::string& key, const WantedType& wanted) override;
    StoredObjectPtr Reload(const std::string& key, const WantedType& wanted, int remainingRetries);
    DataPersistenceObjectModel ReadModel();
    void SetFileAside();

    std::unique_ptr<IObjectFileStorer> m_Storer;
    DataPersistenceObjectModel m_Model;
    // What was set since the last save; a reload must not take it back.
    DataPersistenceObjectModel::Data m_PendingSets;
};

// A file store that goes by a short id, "app" or the id of a profile, instead of its path.
class FileBaseStorageWithId : public FileBaseDataStorage {
public:
    FileBaseStorageWithId(std::unique_ptr<IObjectFileStorer> storer, std::string id);
    // The usual case: one file, through a serializer that outlives the store.
    FileBaseStorageWithId(const ISerializor& serializer, const std::filesystem::path& path, std::string id);

    std::string ToString() const override { return m_Id; }

private:
    std::string m_Id;
};

}  // namespace framework
