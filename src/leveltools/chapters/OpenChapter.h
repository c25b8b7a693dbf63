#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "leveltools/chapters/ChapterFiles.h"

namespace leveltools {

// The chapter that a designer has open. The chapter map, the browser and the level editor hand it to each other from
// scene to scene. None is open at first, nor after a chapter that can't be read: then there is nothing to save, and
// no file is overwritten. Chapters go by the names of their folders, and errors name the file.
struct OpenChapter {
    static constexpr const char* kUsualBackground = "Images/fond/FondMaths";

    static bool IsOpen() { return !m_DataChapterPath.empty(); }

    // A missing one is made, without levels.
    static void Open(std::string_view name);
    static void Close();
    // A new one without levels, under the first free number. Answers its name.
    static std::string New();
    // A new one with the levels, map and other files of that one. Answers its name.
    static std::string Duplicate(std::string_view name);
    // With all its files, and without a question.
    static void Delete(std::string_view name);
    // The open chapter's files, and their copies for the game. Does nothing when none is open.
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
