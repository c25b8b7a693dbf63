#pragma once

#include <compare>
#include <filesystem>
#include <memory>
#include <ostream>
#include <string>
#include <vector>

#include "framework/persistence/DataStorageManager.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "levels/Progression.h"
#include "profiles/game/ProfileStateManager.h"
#include "profiles/model/ProfileManager.h"
#include "profiles/sessions/ProfileSessionManagerStub.h"
#include "profiles/sync/CloudStorageSynchronizer.h"
#include "profiles/sync/ProfileServiceStub.h"
#include "profiles/sync/ProfileSynchronizers.h"
#include "profiles/sync/SyncProfileManager.h"

namespace test {

// How far a save has come. The greater one must win.
struct Rank {
    // Counted in the text itself, not by the code under test. Anything but a save is a FormatError.
    static Rank Of(const std::string& save);
    // A missing file is a fresh start.
    static Rank OfFile(const std::filesystem::path& path);

    auto operator<=>(const Rank&) const = default;

    int generation = 0;
    int won = 0;
};

std::ostream& operator<<(std::ostream& out, const Rank& rank);

// One run of the program on one device, without its screens: the real list, sessions, stores and synchronisers.
// Its saves are in a folder of its own. Destroying it is a kill: what was not saved is gone.
class Device {
public:
    enum class Documents { Save, SaveAndMetadata };

    Device(std::filesystem::path folder, profiles::CloudServicePtr cloud, std::vector<profiles::ProfilePtr> children,
           Documents documents = Documents::Save);

    std::filesystem::path SavePath(const std::string& id) const { return m_Folder / ("profile_" + id + ".json"); }
    bool IsPlaying() const { return m_Store != nullptr; }

    // Opens the child's store, as the game does.
    void Play(const profiles::ProfilePtr& child);
    framework::IFullDataStorage& Store() { return *m_Store; }
    // These change the store in memory. The first wins the next levels, which are the same on every device.
    void Win(int levels = 1);
    void Win(const std::string& level, int stars);
    void Reset();
    void Save() { m_Stores.PersistChanges(); }
    // For a child at play who logs out: the game must not write the save back.
    void SetSaving(bool enabled) { m_Stores.SetEnabled(m_Store->ToString(), enabled); }
    // Saves, too.
    void Quit();
    void PlayAndWin(const profiles::ProfilePtr& child, int levels);

private:
    std::shared_ptr<profiles::IProfileSynchronizerFactory> MakeFactory(const profiles::CloudServicePtr& cloud,
                                                                       Documents documents) const;

    std::filesystem::path m_Folder;
    framework::JsonUtilitySerializor m_Serializer;
    std::unique_ptr<framework::FileBaseStorageWithId> m_Store;
    std::shared_ptr<levels::Progression> m_Progression;
    framework::DataStorageManager m_Stores{{}, {}};
    profiles::ProfileManager m_List;
    profiles::ProfileServiceStub m_Service;

public:
    profiles::ProfileSessionManagerStub sessions{m_List};
    const std::shared_ptr<profiles::ProfileStateManager::Factory> stateManagers;
    profiles::ProfileSynchronizerManager synchronizers;
    // It begins with the children listed, and its service knows them.
    profiles::SyncProfileManager list{m_List, m_Service, synchronizers};
};

// A folder for the test's devices: in memory where the machine has such a place, since every save waits for the disk.
class ScratchFolder {
public:
    ScratchFolder();
    ScratchFolder(const ScratchFolder&) = delete;
    ~ScratchFolder();

    std::filesystem::path operator/(const std::string& name) const { return m_Path / name; }

private:
    std::filesystem::path m_Path;
};

}  // namespace test
