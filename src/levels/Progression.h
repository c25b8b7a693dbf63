#pragma once

#include <deque>
#include <string>
#include <string_view>

#include "framework/persistence/StoredRecord.h"

namespace levels {

// Saves hold these numbers.
enum class LockState { Won = 0, Locked = 1, Opened = 2 };

// What a bundle, a chapter and a level have in common: something to open and to win, and stars.
class IProgressionItem {
public:
    virtual ~IProgressionItem() = default;
    virtual LockState GetLockState() const = 0;
    virtual void SetLockState(LockState state) = 0;
    virtual int Stars() const = 0;
};

// One child's progress: for each bundle, chapter and level, whether it is open or won, and its stars.
// Looking a record up creates it, and the first one of its list is made open: so ask in the order of play.
// Records are never removed or moved, so a reference to one lasts as long as the progression.
struct Progression final : framework::StoredRecord<Progression> {
    struct Level final : IProgressionItem {
        Level() = default;
        Level(std::string_view levelId, int starCount, LockState state)
            : name(levelId), stars(starCount), lockState(state) {}

        LockState GetLockState() const override { return lockState; }
        void SetLockState(LockState state) override { lockState = state; }
        int Stars() const override { return stars; }

        std::string name;
        int stars = 0;
        LockState lockState = LockState::Locked;
        ENGINE_FIELDS(name, stars, lockState)
    };

    struct Chapter final : IProgressionItem {
        LockState GetLockState() const override { return lockState; }
        int Stars() const override;
        // The record before the first locked one, or none.
        const Level* FindLastUnlockedLevel() const;

        Level& GetOrCreateLevel(std::string_view name);
        // Of the chapter and of all its levels.
        void SetLockState(LockState state) override;

        // Its place in the bundle's chapter list.
        int index = 0;
        bool lastLevelWon = false;
        std::deque<Level> levels;
        LockState lockState = LockState::Locked;
        ENGINE_FIELDS(index, lastLevelWon, levels, lockState)
    };

    struct Bundle final : IProgressionItem {
        LockState GetLockState() const override { return lockState; }
        // Its chapters have their own.
        void SetLockState(LockState state) override { lockState = state; }
        int Stars() const override;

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
