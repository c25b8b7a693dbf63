#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/container/Lifecycle.h"
#include "levels/ChapterBank.h"

namespace levels {

// The chapter that is being played.
struct Chapter {
    ChapterPrototype prototype;
};

// Remembers which chapter is being played, from the chapter menu until the next choice.
// Before the first choice that is chapter 0, without a prototype.
class ChapterManager final : public engine::IInitializable, public engine::IDisposable {
public:
    // The chapter menu has one island for each chapter that a bundle can have.
    static constexpr int NB_ISLANDS = 10;

    static inline ChapterManager* instance = nullptr;

    explicit ChapterManager(ChapterBank& chapterBank) : m_ChapterBank(chapterBank) {}

    // Where the chapter menu opens for that bundle.
    int GetCurrentIsland(const std::string& bundleKey) const;

    void SetCurrentIsland(int island, const std::string& bundleKey);
    // Where the pawn of the second edition's level map stands for that bundle: 0 at first, and below `m_MaxNbLevels`.
    int GetCurrentLevelFromCurrentLevelDesign(const std::string& bundleKey) const;
    void SetCurrentLevelToCurrentLevelBundle(int level, const std::string& bundleKey);
    void IncrCurrentLevelFromCurrentLevelBundle(const std::string& bundleKey);

    void Initialize() override { instance = this; }
    void Dispose() override { instance = nullptr; }
    // An index beyond the list means the last chapter; a negative one, or an empty list, raises an error.
    void StartChapter(int index);

    std::optional<Chapter> currentChapter;
    // Its place in the list, not the id that the list gives it.
    int currentChapterId = 0;
    // Of the level map that was read last.
    int m_MaxNbLevels = 1;

private:
    ChapterBank& m_ChapterBank;
    std::map<std::string, int> m_CurrentIslands;
    std::map<std::string, int> m_CurrentLevelPerLevelDesign;
};

}  // namespace levels
