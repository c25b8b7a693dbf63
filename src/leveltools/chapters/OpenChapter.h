#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "leveltools/chapters/ChapterFiles.h"

namespace leveltools {

// The chapter that a designer has open. The chapter map, the browser and the level editor hand it to each other from
// scene to scene. None is open at first, nor after a chapter that can't be read: then there is nothing to save, and
// no file can be overwritten.
struct OpenChapter {
    static constexpr const char* kUsualBackground = "Images/fond/FondMaths";

    static bool IsOpen() { return !m_DataChapterPath.empty(); }

    // By the folder's name. A missing one is made, as an empty chapter. Raises an error that names a broken file.
    static void Open(std::string_view name);
    static void Close();
    // The open chapter with its files and their copies for the game. Does nothing when none is open.
    static void SaveAndGenerateFiles();

    // The chapter folder's full path; empty while none is open.
    static inline std::filesystem::path m_DataChapterPath;
    // Its levels, in the order of play.
    static inline LevelList m_LPto;
    // The pictures behind and before its map. The second may be none.
    static inline std::string m_FondLevelName = kUsualBackground;
    static inline std::string m_ForegroundName;
};

}  // namespace leveltools
