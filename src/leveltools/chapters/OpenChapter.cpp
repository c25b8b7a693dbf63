/*
 * Keeps the one open chapter in static members and moves it between memory and its folder through
 * ChapterFiles. The path doubles as the sign that a chapter is open.
 */
#include "leveltools/chapters/OpenChapter.h"

#include <fmt/format.h>

#include "engine/core/StaticReset.h"
#include "engine/files/Files.h"

namespace leveltools {

using namespace engine;
namespace fs = std::filesystem;

namespace {

const StaticReset reset{OpenChapter::Close};

std::string FirstFreeName() {
    int number = 1;
    std::string name = "01";
    while (fs::exists(ChapterFiles::FolderOf(name))) name = fmt::format("{:02}", ++number);
    return name;
}

}  // namespace

void OpenChapter::Open(std::string_view name) {
    // Closing first also puts back the usual pictures, which a newly made folder is then saved
    // with.
    Close();
    const fs::path folder = ChapterFiles::FolderOf(name);
    if (!fs::exists(folder)) {
        Files::CreateFolders(folder);
        ChapterFiles::SaveAndGenerateFiles(folder, {}, m_FondLevelName, m_ForegroundName);
    }
    const std::optional<ChapterMap> map = ChapterFiles::LoadFile(folder);
    m_LPto = ChapterFiles::ComputeLvlPtoListFromChapter(folder);
    if (map && !map->background.empty()) m_FondLevelName = map->background;
    if (map) m_ForegroundName = map->foreground;
    // Set last, after both files were read, so that a throw on the way leaves no chapter open.
    m_DataChapterPath = folder;
}

void OpenChapter::Close() {
    m_DataChapterPath.clear();
    m_LPto.clear();
    m_FondLevelName = kUsualBackground;
    m_ForegroundName.clear();
}

std::string OpenChapter::New() {
    std::string name = FirstFreeName();
    Open(name);
    return name;
}

std::string OpenChapter::Duplicate(std::string_view name) {
    std::string newName = New();
    ChapterFiles::CopyFiles(ChapterFiles::FolderOf(name), ChapterFiles::FolderOf(newName));
    Open(newName);
    // The copied level file still carries the old chapter's id. Writing it again puts in the new
    // folder's name and makes the copies for the game.
    SaveAndGenerateFiles();
    return newName;
}

void OpenChapter::Delete(std::string_view name) {
    const fs::path folder = ChapterFiles::FolderOf(name);
    // Closed before its folder goes, so that a later save doesn't aim at a folder that is gone.
    if (folder == m_DataChapterPath) Close();
    fs::remove_all(folder);
}

void OpenChapter::SaveAndGenerateFiles() {
    if (!IsOpen()) return;
    ChapterFiles::SaveAndGenerateFiles(m_DataChapterPath, m_LPto, m_FondLevelName, m_ForegroundName);
}

}  // namespace leveltools
