/*
 * Moves players and settings from an old text file into one store per player and one for the app.
 * TryMigrate reads the old file into memory, takes the slots in turn, then the settings, and
 * writes the remaining lines back at the end. Keys are removed after the store with their data has
 * been saved, so what fails stays where it was. Slots and settings run under a Guarded of their
 * own, so one failure doesn't stop the rest.
 */
#include "shell/root/PlayerPrefToFileMigrator.h"

#include <fmt/core.h>

#include <optional>

#include "engine/core/Errors.h"
#include "engine/core/Guarded.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"
#include "gui/app/AppStatus.h"
#include "gui/app/AppStatusManager.h"
#include "levels/ProgressionManager.h"
#include "shell/root/StorageUtility.h"

namespace shell::PlayerPrefToFileMigrator {
namespace {

using namespace engine;
using levels::Progression;
namespace fs = std::filesystem;

constexpr int kSlots = 10;
constexpr std::string_view DefaultTovariFamilyUserName = "default_tv_family_user";

// Lines that it doesn't understand are kept as they are. A missing file is empty, and stays missing.
class OldSettingsFile {
public:
    OldSettingsFile() {
        if (fs::exists(m_Path)) m_Lines = Split(Files::Read(m_Path), '\n');
    }

    bool Exists() const { return !m_Lines.empty(); }
    std::string GetString(const std::string& key) const {
        for (std::string_view line : m_Lines) {
            // A file with CRLF line ends keeps its "\r" after the split. It is dropped from the
            // view and not from m_Lines, so Save writes the line back unchanged.
            if (line.ends_with('\r')) line.remove_suffix(1);
            // The "=" belongs to the match, or a key would also find longer ones that begin with
            // it. The first match wins, and an absent key reads like an empty value.
            if (line.starts_with(key + '=')) return std::string(line.substr(key.size() + 1));
        }
        return "";
    }

    void DeleteKey(const std::string& key) {
        std::erase_if(m_Lines, [&](const std::string& line) { return line.starts_with(key + '='); });
    }
    void Save() const {
        if (fs::exists(m_Path)) Files::WriteSafely(m_Path, Join(m_Lines, "\n"));
    }

private:
    fs::path m_Path = Folders::PersistentData() / "PlayerPrefs.txt";
    std::vector<std::string> m_Lines;
};

// The shape of the old text, as FromJsonText reads it. Names and nesting must stay as they were
// saved.
struct PlayerprefProfileProgression {
    struct Level {
        std::string NumLevel;
        levels::LockState LockState = levels::LockState::Locked;
        int NbStar = 0;
        ENGINE_FIELDS(NumLevel, LockState, NbStar)
    };

    struct Chapter {
        int Index = 0;
        levels::LockState LockState = levels::LockState::Locked;
        bool LastLevelWon = false;
        std::vector<Level> Levels;
        ENGINE_FIELDS(Index, LockState, LastLevelWon, Levels)
    };

    struct ChaptersProgress {
        std::vector<Chapter> Chapters;
        ENGINE_FIELDS(Chapters)

        Progression::Bundle Export(std::string name, bool isOpen) const {
            Progression::Bundle bundle;
            bundle.name = std::move(name);
            bundle.lockState = isOpen ? levels::LockState::Opened : levels::LockState::Locked;
            for (const Chapter& old : Chapters) {
                Progression::Chapter& chapter = bundle.chapters.emplace_back();
                chapter.index = old.Index;
                chapter.lastLevelWon = old.LastLevelWon;
                chapter.lockState = old.LockState;
                for (const Level& level : old.Levels) {
                    // Matched by position: the stars come before the lock state here, the other
                    // way round than in the old Level.
                    chapter.levels.emplace_back(level.NumLevel, level.NbStar, level.LockState);
                }
            }
            return bundle;
        }
    };

    std::shared_ptr<Progression> Export() const {
        const auto progression = std::make_shared<Progression>();
        progression->practiceUnlocked = UnlockedPractice;
        // Practice is open if it was unlocked; the other two are open regardless.
        progression->bundles = {Chapters_AppStore.Export("AppStore", true),
                                Chapters_Practice.Export("Practice", UnlockedPractice),
                                Chapters_AppCV2.Export("AppCV2", true)};
        return progression;
    }

    ChaptersProgress Chapters_AppStore;
    ChaptersProgress Chapters_Practice;
    ChaptersProgress Chapters_AppCV2;
    bool UnlockedPractice = false;
    ENGINE_FIELDS(Chapters_AppStore, Chapters_Practice, Chapters_AppCV2, UnlockedPractice)
};

void WriteStore(const fs::path& file, std::string_view key, framework::StoredObjectPtr value) {
    const framework::JsonUtilitySerializor serializer;
    framework::FileBaseStorageWithId store(serializer, file, file.stem());
    store.Set(std::string(key), std::move(value));
    store.Save();
}

void MigrateSlot(OldSettingsFile& old, int slot) {
    const std::string userKey = fmt::format("Slot{}", slot);
    const std::string avatarKey = fmt::format("SlotTexNum{}", slot);
    const std::string user = old.GetString(userKey);
    // With Slot2=fox and SlotTexNum2=3 this is "PlayerStatus_fox_3.txt". An avatar that isn't a
    // number counts as 1.
    const std::string progressKey =
        fmt::format("PlayerStatus_{}_{}.txt", user, ParseInt(old.GetString(avatarKey)).value_or(1));
    const std::string text = old.GetString(progressKey);
    // A slot without a user or without progress is no failure, and its keys stay.
    if (user.empty() || text.empty()) return;
    const auto progress = FromJsonText<std::optional<PlayerprefProfileProgression>>(text);
    if (!progress) return;

    const fs::path file = StorageUtility::GetProfileSavePath(user == DefaultTovariFamilyUserName ? "auto" : user);
    // Also met when two slots hold the same user with different avatars: the second finds the file
    // that the first wrote, and keeps its keys.
    if (fs::exists(file)) throw InvalidOperationError(userKey + " has a profile already, which is left as it is");
    WriteStore(file, levels::ProgressionManager::StorageKey, progress->Export());
    for (const std::string& key : {progressKey, userKey, avatarKey}) old.DeleteKey(key);
}

void MigrateSettings(OldSettingsFile& old) {
    // Reads from Preferences, not from the old file.
    const auto number = [](std::string_view key, int otherwise) {
        return ParseInt(Preferences::GetString(key)).value_or(otherwise);
    };
    const auto volume = [&](std::string_view key, float otherwise) {
        // Turns percent into a share: "75" gives 0.75. For a missing value the default goes the
        // same way, so 0.8 becomes 80 and then 0.8 again.
        return static_cast<float>(number(key, RoundToInt(otherwise * 100))) / 100;
    };
    const auto status = std::make_shared<gui::AppStatus>();
    if (old.Exists()) status->levelDesign = old.GetString("LevelDesign");
    // A missing value means shown; numbers other than 1 mean hidden.
    status->showTutorials = number("ShowTutorials", 1) == 1;
    status->musicVol = volume("MusicVol", status->musicVol);
    status->soundEffectVol = volume("SoundEffectVol", status->soundEffectVol);
    // Creates the file that TryMigrate looks for, even when there was nothing to migrate.
    WriteStore(StorageUtility::GetAppSavePath(), gui::AppStatusManager::StorageKey, status);
    for (const char* const key : {"LevelDesign", "ShowTutorials", "MusicVol", "SoundEffectVol"}) old.DeleteKey(key);
}

}  // namespace

void TryMigrate() {
    Guarded("the migration of old saves", [] {
        if (fs::exists(StorageUtility::GetAppSavePath())) return Log::Info("already migrated");
        OldSettingsFile old;
        for (int slot = 0; slot < kSlots; ++slot) {
            Guarded("the migration of a player", [&] { MigrateSlot(old, slot); });
        }
        Guarded("the migration of the settings", [&] { MigrateSettings(old); });
        // Runs even if the settings failed, so that players already moved don't come up again at
        // the next try.
        old.Save();
    });
}

}  // namespace shell::PlayerPrefToFileMigrator
