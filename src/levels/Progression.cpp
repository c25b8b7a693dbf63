/*
 * Keeps progress as nested lists of bundles, chapters and levels, which are searched by name or
 * index and grow when a lookup finds nothing. A new chapter or level is opened if its list was
 * empty and locked otherwise, so the order of lookups decides which one is open. Stars are added
 * up from the levels on each call. Merging walks the other progression through the same lookups
 * and only ever raises a mark.
 */
#include "levels/Progression.h"

#include <algorithm>
#include <utility>

namespace levels {
namespace {

constexpr int kMostStars = 3;
// Leaves room to count on.
constexpr int kLastGeneration = 1'000'000'000;

const framework::StoredType<Progression> storedType{"Progression", "Corvane.Duzavur"};

// Ask before the new record is added, while an empty list still means that it is the first.
template <class Records>
LockState StateOfNext(const Records& records) {
    return records.empty() ? LockState::Opened : LockState::Locked;
}

template <class Items>
int StarsOf(const Items& items) {
    int stars = 0;
    for (const IProgressionItem& item : items) stars += item.Stars();
    return stars;
}

// The saved numbers don't rise with progress (Won is 0, Locked 1, Opened 2), so merging compares
// these ranks instead.
int Height(LockState state) {
    return state == LockState::Won ? 2 : state == LockState::Opened ? 1 : 0;
}
int Height(int stars) {
    return stars;
}

// Equal marks count as no gain. A bool goes through the int overload, so true beats false.
template <class Mark>
bool Raise(Mark& own, Mark other) {
    if (Height(other) <= Height(own)) return false;
    own = other;
    return true;
}

}  // namespace

int Progression::Chapter::Stars() const {
    return StarsOf(levels);
}

const Progression::Level* Progression::Chapter::FindLastUnlockedLevel() const {
    const auto locked = std::ranges::find(levels, LockState::Locked, &Level::lockState);
    // With Won, Opened, Locked this gives the second record. With none locked, the search stops at
    // the end and gives the last one; an empty list gives null.
    return locked == levels.begin() ? nullptr : &locked[-1];
}

Progression::Level& Progression::Chapter::GetOrCreateLevel(std::string_view name) {
    const auto found = std::ranges::find(levels, name, &Level::name);
    if (found != levels.end()) return *found;
    return levels.emplace_back(name, 0, StateOfNext(levels));
}

void Progression::Chapter::SetLockState(LockState state) {
    lockState = state;
    for (Level& level : levels) {
        level.SetLockState(state);
    }
}

int Progression::Bundle::Stars() const {
    return StarsOf(chapters);
}

Progression::Chapter& Progression::Bundle::GetOrCreateChapter(int index) {
    const auto found = std::ranges::find(chapters, index, &Chapter::index);
    if (found != chapters.end()) return *found;
    Chapter chapter;
    chapter.index = index;
    chapter.lockState = StateOfNext(chapters);
    return chapters.emplace_back(std::move(chapter));
}

void Progression::Bundle::VerifyChapterUnlock(int index) {
    Chapter& chapter = GetOrCreateChapter(index);
    if (index == 0 || chapter.lockState == LockState::Opened) {
        return;
    }
    // This lookup may add a chapter, but a deque that grows at its end leaves the reference to
    // `chapter` valid.
    if (GetOrCreateChapter(index - 1).lastLevelWon && chapter.lockState == LockState::Locked) {
        chapter.lockState = LockState::Opened;
    }
}

Progression Progression::FromJson(const engine::Json& data) {
    Progression read = StoredRecord::FromJson(data);
    read.generation = std::clamp(read.generation, 0, kLastGeneration);
    for (Bundle& bundle : read.bundles) {
        for (Chapter& chapter : bundle.chapters) {
            // A saved 7 becomes 3 stars, and -1 becomes 0.
            for (Level& level : chapter.levels) level.stars = std::clamp(level.stars, 0, kMostStars);
        }
    }
    return read;
}

int Progression::GetCompleteLevelCount() const {
    int count = 0;
    for (const Bundle& bundle : bundles) {
        for (const Chapter& chapter : bundle.chapters) {
            count += static_cast<int>(std::ranges::count(chapter.levels, LockState::Won, &Level::lockState));
        }
    }
    return count;
}

// In the other one's order, which is the order of play.
bool Progression::TakeWinsOf(const Progression& other) {
    bool hasMore = Raise(practiceUnlocked, other.practiceUnlocked);
    for (const Bundle& theirBundle : other.bundles) {
        Bundle& bundle = GetOrCreateBundle(theirBundle.name);
        // With |= each Raise runs even when a gain was already found; || would skip the rest.
        hasMore |= Raise(bundle.lockState, theirBundle.lockState);
        for (const Chapter& theirChapter : theirBundle.chapters) {
            Chapter& chapter = bundle.GetOrCreateChapter(theirChapter.index);
            hasMore |= Raise(chapter.lockState, theirChapter.lockState);
            hasMore |= Raise(chapter.lastLevelWon, theirChapter.lastLevelWon);
            for (const Level& theirLevel : theirChapter.levels) {
                Level& level = chapter.GetOrCreateLevel(theirLevel.name);
                hasMore |= Raise(level.lockState, theirLevel.lockState);
                hasMore |= Raise(level.stars, theirLevel.stars);
            }
        }
    }
    return hasMore;
}

Progression::Bundle* Progression::GetBundle(std::string_view name) {
    const auto found = std::ranges::find(bundles, name, &Bundle::name);
    return found == bundles.end() ? nullptr : &*found;
}

Progression::Bundle& Progression::GetOrCreateBundle(std::string_view name) {
    if (Bundle* const found = GetBundle(name)) return *found;
    Bundle& bundle = bundles.emplace_back();
    bundle.name = name;
    return bundle;
}

}  // namespace levels
