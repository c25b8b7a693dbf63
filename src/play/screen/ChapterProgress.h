#pragma once

#include <optional>
#include <string>

#include "levels/Progression.h"

namespace engine {
class Container;
}
namespace framework {
class DataStorageManager;
}
namespace levels {
class ChapterManager;
class ILevelBundleManager;
class LevelBank;
class ProgressionManager;
}  // namespace levels

namespace play {

// Keeps the books of the chapter that is being played: what a win is worth, what it opens, and where it leads.
// Levels are named by their index in the level bank. It holds nothing itself; the records are the profile's.
class ChapterProgress {
public:
    enum class Onward { NextLevel, LevelMenu, NextChapter };

    explicit ChapterProgress(engine::Container& container);

    bool HasNextLevel(int level) const;
    // The first digit of the next level's id, or of this one's at the chapter's end: how far the creature has grown.
    int NextStage(int level) const;
    bool StartsNewStage(int level) const;
    // Where the play button leads after that level's win.
    Onward WayOnFrom(int level);

    // Written in the next still moment. A level never loses stars.
    void RecordWin(int level, int stars);
    // The win is on the disk when this returns, for whoever shows it now.
    void KeepWin();
    // Opens the next chapter and turns the chapter menu to it. The store is not written.
    void MarkChapterComplete();

private:
    levels::Progression::Chapter& Records();
    levels::Progression::Level& RecordOf(int level);
    void OpenNextChapter();

    levels::LevelBank& m_LvlBank;
    levels::ChapterManager& m_Chapters;
    levels::ILevelBundleManager& m_Bundles;
    levels::ProgressionManager& m_Progress;
    framework::DataStorageManager& m_Stores;
};

}  // namespace play
