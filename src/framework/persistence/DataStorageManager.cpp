/*
 * Keeps a list of registered stores, each with a changed and an enabled flag, and saves those that
 * have both set. A store's own change event sets the first flag. Scene and application events,
 * removal, shutdown and direct requests lead to PersistIfChanged, which clears it after a
 * successful save. Add loads a store before it is listed, and there the type of the exception
 * decides whether the game goes on, tries again or quits.
 */
#include "framework/persistence/DataStorageManager.h"

#include <fmt/core.h>

#include <algorithm>
#include <thread>

#include "engine/app/Application.h"
#include "engine/app/StillMoment.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Math.h"
#include "engine/scene/Scenes.h"
#include "framework/persistence/IFullDataStorage.h"

namespace framework {
namespace {

using namespace engine;

constexpr const char* kName = "DataStorageManager";

const char* Flag(bool value) {
    return value ? "True" : "False";
}

std::string CouldNotLoad(const IFullDataStorage& storage) {
    return fmt::format("{}: Could not load dataStorage {}", kName, storage.ToString());
}

void ReportMalformed(const IFullDataStorage& storage, const Error& error) {
    Log::Error(fmt::format("{} \n {} \n Reset model.", CouldNotLoad(storage), error.what()));
    Log::Exception(error);
}

void LoadAgain(IFullDataStorage& storage, std::chrono::milliseconds retryDelay) {
    // This blocks the calling thread, by default for 5000 ms.
    std::this_thread::sleep_for(retryDelay);
    try {
        storage.Load();
    } catch (const IOError& error) {
        Log::Error(fmt::format("{}\n {}", CouldNotLoad(storage), error.what()));
        // There is no third attempt: the error goes on to whoever asked for the loading.
        throw;
    }
}

// Playing on with an empty store would overwrite a file that may be perfectly good.
[[noreturn]] void GiveUp(const IFullDataStorage& storage, const std::exception& cause) {
    const InvalidOperationError error(
        fmt::format("Unexpected storage initialization exception: {}\nForce quit application\n{}", storage.ToString(),
                    cause.what()));
    Log::Exception(error);
    Application::Quit();
    // Quit may return, so the throw is what keeps Add from registering the store and saving over
    // its file later.
    throw error;
}

}  // namespace

DataStorageManager::DataStorageManager(Settings settings, std::vector<IFullDataStorage*> storages)
    : m_Settings(std::move(settings)), m_Storages(std::move(storages)) {}

bool DataStorageManager::Contains(const IFullDataStorage& storage) const {
    // Compares addresses, so it finds a store under whatever id it was added.
    return std::ranges::count(m_States, &storage, &DataStorageState::storage) > 0;
}

IFullDataStorage* DataStorageManager::Get(const std::string& id) const {
    const auto state = std::ranges::find(m_States, id, &DataStorageState::id);
    return state != m_States.end() ? state->storage : nullptr;
}

bool DataStorageManager::IsDirty(const std::string& id) const {
    const auto state = std::ranges::find(m_States, id, &DataStorageState::id);
    return state != m_States.end() && state->changed;
}

void DataStorageManager::Initialize() {
    Trace("Initialize");
    ListenToTheApplication();
    for (IFullDataStorage* storage : m_Storages) InitializeAndAdd(*storage, storage->ToString());
}

void DataStorageManager::LateDispose() {
    Trace("LateDispose");
    End();
    // The application's events are let go before the last save, so none of them starts another
    // one. The states go last, since that save still needs them.
    m_Subscriptions.clear();
    PersistChanges();
    m_States.clear();
}

void DataStorageManager::Add(IFullDataStorage& storage, const std::string& id, Loading loading) {
    // Checked before loading, so a second Add under the same id neither reads a file nor replaces
    // the registered store.
    if (Contains(id)) return;
    if (loading == Loading::Load) LoadOrStartAfresh(storage, m_Settings.retryDelay);
    // The id is captured by value because the handler outlives this call. Subscribing comes after
    // loading, so changes that a store announces while it loads don't mark it as changed.
    const auto onChanged = [this, id](IFullDataStorage& changed) { OnStorageChanged(id, changed); };
    m_States.push_back({id, &storage, storage.OnDataChanged.Subscribe(onChanged)});
}

void DataStorageManager::Remove(const IFullDataStorage& storage) {
    // This finds a store that was added under its ToString, as Initialize does. One added under
    // another id has to be removed by that id.
    Remove(storage.ToString());
}

void DataStorageManager::Remove(const std::string& id) {
    if (!Contains(id)) return;
    Trace(fmt::format("Removing storage {}, changed {}, persist on removal {}", id, Flag(IsDirty(id)),
                      Flag(m_Settings.persistOnRemoval)));
    // The save looks the store up by id, so it has to come before the erasing. With the setting
    // off, unsaved changes are not written.
    if (m_Settings.persistOnRemoval) PersistIfChanged(id);
    std::erase_if(m_States, [&id](const DataStorageState& state) { return state.id == id; });
}

void DataStorageManager::Clear(const std::string& id) {
    // The store stays registered, and nothing is saved here.
    if (IFullDataStorage* storage = Get(id)) storage->DeleteAll();
}

void DataStorageManager::SetEnabled(const std::string& id, bool enabled) {
    // A disabled store still notes its changes, so they are written at the first occasion after it
    // is enabled again.
    if (DataStorageState* state = Find(id)) state->enabled = enabled;
}

void DataStorageManager::SetDirty(const std::string& id, bool dirty) {
    if (DataStorageState* state = Find(id)) state->changed = dirty;
}

void DataStorageManager::PersistChanges() {
    Trace(fmt::format("PersistChanges: {} storages", m_States.size()));
    // By id, because whoever hears of a write may add or remove stores.
    std::vector<std::string> ids;
    for (const DataStorageState& state : m_States) ids.push_back(state.id);
    // Each id is looked up afresh, so a store removed in the meantime is skipped, and one added in
    // the meantime waits for the next call.
    for (const std::string& id : ids) PersistIfChanged(id);
}

Task<> DataStorageManager::PersistWhenStill() {
    co_await StillMoment(kInfinity);
    PersistChanges();
}

// The pointer leads into m_States, so it holds only until a store is added or removed.
DataStorageManager::DataStorageState* DataStorageManager::Find(const std::string& id) {
    const auto state = std::ranges::find(m_States, id, &DataStorageState::id);
    return state != m_States.end() ? &*state : nullptr;
}

void DataStorageManager::ListenToTheApplication() {
    // Generic, since the events hand over different arguments. The handlers capture this, so their
    // subscriptions are kept in m_Subscriptions, where LateDispose ends them.
    const auto listen = [this](auto& event, auto handler) { m_Subscriptions.push_back(event.Subscribe(handler)); };
    listen(Scenes::SceneUnloaded(), [this](const std::string& scene) {
        PersistIfListed(m_Settings.persistOnUnloadedScenes, scene, "OnSceneUnloaded");
    });
    listen(Scenes::SceneLoaded(), [this](const std::string& scene) {
        PersistIfListed(m_Settings.persistOnLoadedScenes, scene, "OnSceneLoaded");
    });
    listen(Application::PauseChanged(), [this](bool paused) {
        Trace(fmt::format("OnPause paused {}", Flag(paused)));
        if (paused && m_Settings.persistOnPause) PersistChanges();
    });
    listen(Application::FocusChanged(), [this](bool hasFocus) {
        Trace(fmt::format("OnFocus hasFocus {}", Flag(hasFocus)));
        // When one switch away raises both a pause and a loss of focus, the second pass skips what
        // the first has saved.
        if (!hasFocus && m_Settings.persistOnFocusLost) PersistChanges();
    });
    listen(Application::Quitting(), [this] {
        Trace("OnQuit");
        if (m_Settings.persistOnQuit) PersistChanges();
    });
}

void DataStorageManager::PersistIfListed(const std::vector<SceneField>& scenes, const std::string& scene,
                                         std::string_view occasion) {
    // Scenes are matched by name, and an empty list means that no scene causes a save.
    if (std::ranges::count(scenes, scene, &SceneField::SceneName) == 0) return;
    Trace(fmt::format("{}: {}", occasion, scene));
    PersistChanges();
}

void DataStorageManager::LoadOrStartAfresh(IFullDataStorage& storage, std::chrono::milliseconds retryDelay) {
    // Handlers are tried from the top, so the one for std::exception has to stay last. Those that
    // only log return normally, and Add then registers the store.
    try {
        storage.Load();
    } catch (const FolderNotFoundError&) {
        // As at every first start, and for every new player: nothing to warn of.
        Log::Info(fmt::format("{}: dataStorage directory does not exist {}", kName, storage.ToString()));
    } catch (const FileNotFoundError&) {
        Log::Info(fmt::format("{}: dataStorage file does not exist {}", kName, storage.ToString()));
    } catch (const InvalidOperationError& error) {
        ReportMalformed(storage, error);
    } catch (const FormatError& error) {
        ReportMalformed(storage, error);
    } catch (const IOError& error) {
        Log::Error(fmt::format("{} \n {} \n Retry loading.", CouldNotLoad(storage), error.what()));
        // This runs inside a handler, so the handlers beside it don't catch what the second
        // attempt throws.
        LoadAgain(storage, retryDelay);
    } catch (const std::exception& error) {
        GiveUp(storage, error);
    }
}

void DataStorageManager::OnStorageChanged(const std::string& id, IFullDataStorage& storage) {
    Trace(fmt::format("Storage Changed {})", id));
    // Set before the event is raised, so a listener that calls PersistChanges at once already
    // saves this change.
    SetDirty(id, true);
    onDataModelChanged(id, storage);
}

void DataStorageManager::PersistIfChanged(const std::string& id) {
    DataStorageState* const state = Find(id);
    // The state can be null here, because a listener may have removed the store while
    // PersistChanges was going through its ids.
    if (!state || !state->changed || !state->enabled) return;
    Trace("PersistChanges in dirty storage " + id);
    // After a failed save the flag stays set, so the next occasion tries again.
    if (!Guarded("saving a store", [state] { state->storage->Save(); })) return;
    // Cleared before the event, so a change that a listener makes in reply sets it again and is
    // not lost.
    state->changed = false;
    // The state must not be used after this call, since a listener may add or remove stores and so
    // move or erase it.
    onDataModelPersisted(id, *state->storage);
}

void DataStorageManager::Trace(std::string_view line) const {
    if (m_Settings.debug) Log::Info(fmt::format("{}: {}", kName, line));
}

void DataStorageManagerAdderAndRemover::Initialize() {
    // Asks by store, not by id, so one that the manager has already loaded is not read a second
    // time.
    if (!m_Manager.Contains(m_Storage)) m_Manager.InitializeAndAdd(m_Storage, m_Storage.ToString());
}

void DataStorageManagerAdderAndRemover::LateDispose() {
    // The manager holds a bare pointer to the store, so it has to let go before the store is
    // destroyed. Depending on its settings, it saves the changes first.
    m_Manager.Remove(m_Storage);
}

}  // namespace framework
