#pragma once

#include <deque>
#include <string>
#include <string_view>

#include "framework/persistence/StoredRecord.h"

namespace levels {

// Saves hold these numbers.
enum class LockState { Won = 0, Locked = 1, Opened = 2 };

// One child's progress: for each bundle, chapter and level, whether it is open or won, and its stars.
// Looking a record up creates it, and the first one of its list is made open: so ask in the order of play.
// Records are never removed or moved, so a reference to one lasts as long as the progression.
struct Progression final : framework::StoredRecord<Progression> {
    struct Level {
        std::string name;
        int stars = 0;
        LockState lockState = LockState::Locked;
        ENGINE_FIELDS(name, stars, lockState)
    };

    struct Chapter {
        int Stars() const;
        // The record before the first locked one, or none.
        const Level* FindLastUnlockedLevel() const;

        Level& GetOrCreateLevel(std::string_view name);
        // Of the chapter and of all its levels.
        void SetLockState(LockState state);

        // Its place in the bundle's chapter list.
        int index = 0;
        bool lastLevelWon = false;
        std::deque<Level> levels;
        LockState lockState = LockState::Locked;
        ENGINE_FIELDS(index, lastLevelWon, levels, lockState)
    };

    struct Bundle {
        int Stars() const;

        Chapter& GetOrCreateChapter(int index);
        // Opens a locked chapter when the one before it has been played to its end.
        void VerifyChapterUnlock(int index);

        LockState lockState = LockState::Locked;
        std::string name;
        std::deque<Chapter> chapters;
        ENGINE_FIELDS(lockState, name, chapters)
    };

    // Numbers that no play can have led to are brought into their range.
    static Progression FromJson(const engine::Json& data);

    // Over all bundles.
    int GetCompleteLevelCount() const;
    Bundle* GetBundle(std::string_view name);

    Bundle& GetOrCreateBundle(std::string_view name);
    Bundle& GetOrCreateBundle() { return GetOrCreateBundle(currentBundle); }
    // Takes over what the other one has more: won and opened records, and stars. Answers whether there was any.
    bool TakeWinsOf(const Progression& other);

    // How often the progress was reset. It lets a fresh start win over an older, fuller copy elsewhere.
    int generation = 0;
    std::string currentBundle;
    std::deque<Bundle> bundles;
    bool practiceUnlocked = false;
    ENGINE_FIELDS(generation, currentBundle, bundles, practiceUnlocked)
};

}  // namespace levels
