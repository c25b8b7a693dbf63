#pragma once

#include <chrono>
#include <string>
#include <string_view>
#include <vector>

#include "engine/container/Lifecycle.h"
#include "engine/core/Event.h"
#include "engine/tasks/Task.h"
#include "framework/core/SceneField.h"
#include "framework/persistence/IDataStorageManager.h"

namespace framework {

// Loads each store when it is added, and writes the changed ones at the moments its settings name, on request, and
// at its own end. A missing or malformed file leaves an empty store, and the game goes on.
// It doesn't own the stores: each is removed before it is destroyed.
class DataStorageManager : public engine::Owner,
                           public IDataStorageManager,
                           public engine::IInitializable,
                           public engine::ILateDisposable {
public:
    static constexpr std::chrono::milliseconds kRetryDelay{5000};

    struct Settings {
        bool debug = false;
        std::vector<SceneField> persistOnUnloadedScenes{};
        std::vector<SceneField> persistOnLoadedScenes{};
        bool persistOnFocusLost = true;
        bool persistOnPause = true;
        bool persistOnQuit = true;
        bool persistOnRemoval = true;
        // How long the game stands still before it tries a file that could not be read once more.
        std::chrono::milliseconds retryDelay = kRetryDelay;
    };

    enum class Loading { Load, KeepContent };

    // Fills a store from its file. A missing or malformed one leaves it empty; one that can't be read is tried again.
    static void LoadOrStartAfresh(IFullDataStorage& storage, std::chrono::milliseconds retryDelay = kRetryDelay);

    // The storages are added by Initialize.
    DataStorageManager(Settings settings, std::vector<IFullDataStorage*> storages);

    bool Contains(const IFullDataStorage& storage) const;
    bool Contains(const std::string& id) const { return Get(id) != nullptr; }
    IFullDataStorage* Get(const std::string& id) const override;
    bool IsDirty(const std::string& id) const;

    void Initialize() override;
    void LateDispose() override;

    // Does nothing when the id is taken.
    void Add(IFullDataStorage& storage, const std::string& id, Loading loading);
    void InitializeAndAdd(IFullDataStorage& storage, const std::string& id) { Add(storage, id, Loading::Load); }
    void Remove(const IFullDataStorage& storage);
    void Remove(const std::string& id);
    void Clear(const std::string& id);
    void SetEnabled(const std::string& id, bool enabled) override;
    void SetDirty(const std::string& id, bool dirty) override;
    void PersistChanges() override;
    // In the next still moment, however late that comes, unless PersistChanges is quicker.
    engine::Task<> PersistWhenStill();

private:
    struct DataStorageState {
        std::string id;
        IFullDataStorage* storage = nullptr;
        engine::Subscription onChanged;
        bool changed = false;
        bool enabled = true;
    };

    DataStorageState* Find(const std::string& id);
    void ListenToTheApplication();
    void PersistIfListed(const std::vector<SceneField>& scenes, const std::string& scene, std::string_view occasion);
    void OnStorageChanged(const std::string& id, IFullDataStorage& storage);
    void PersistIfChanged(const std::string& id);
    void Trace(std::string_view line) const;

    Settings m_Settings;
    std::vector<IFullDataStorage*> m_Storages;
    std::vector<DataStorageState> m_States;
    std::vector<engine::Subscription> m_Subscriptions;
};

// Keeps a store registered with the manager for as long as a container lives.
class DataStorageManagerAdderAndRemover : public engine::IInitializable, public engine::ILateDisposable {
public:
    DataStorageManagerAdderAndRemover(DataStorageManager& dataStorageManager, IFullDataStorage& dataStorage)
        : m_Manager(dataStorageManager), m_Storage(dataStorage) {}

    void Initialize() override;
    void LateDispose() override;

private:
    DataStorageManager& m_Manager;
    IFullDataStorage& m_Storage;
};

}  // namespace framework
