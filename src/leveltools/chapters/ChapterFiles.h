#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/JsonFwd.h"
#include "levels/ChapterMap.h"
#include "levels/LevelPrototype.h"

namespace leveltools {

using LevelList = std::vector<std::shared_ptr<levels::LevelPrototype>>;

struct ChapterMap {
    // Pictures behind and before the nodes; empty for none.
    std::string background;
    std::string foreground;
    levels::LvlNodes nodes;
};

}  // namespace leveltools

// A chapter folder of the designers holds the chapter's levels and its map. The game knows the same two files under
// other names, so each is also copied into the developers' data folder.
// A file is replaced whole or not at all. Failures are thrown, and name the file.
namespace leveltools::ChapterFiles {

inline constexpr const char* kLevels = "ChapterData.txt";
inline constexpr const char* kMap = "MenuLvl.txt";

// All chapter folders lie in here. Made when it is missing.
std::filesystem::path Root();
// Whether there is one or not. Raises an ArgumentError for a name that would lead anywhere else.
std::filesystem::path FolderOf(std::string_view chapterName);
// Sorted by name, so that a place in the list means the same folder tomorrow.
std::vector<std::string> FolderNames(const std::filesystem::path& parent);
// Over those of the same names, and without the folders in it.
void CopyFiles(const std::filesystem::path& from, const std::filesystem::path& to);

// --- The map

// One chain through all levels, in rows of nine that run to and fro.
levels::LvlNodes CreateListeNodeFromLPto(const LevelList& levels);
levels::LvlNode& AddNode(levels::LvlNodes& nodes, engine::Vector2 position);
engine::Json MenuLvlInfoToData(const levels::LvlNodes& nodes, const std::string& background,
                               const std::string& foreground);
void SaveNodeFile(const std::filesystem::path& folder, const levels::LvlNodes& nodes, const std::string& background,
                  const std::string& foreground);
// None when the folder has no map yet.
std::optional<ChapterMap> LoadFile(const std::filesystem::path& folder);

// --- The levels

// Each level takes the id of its node.
void GenerateJSONChapter(const std::filesystem::path& folder, const LevelList& levels, const levels::LvlNodes& nodes);
LevelList ComputeLvlPtoListFromChapter(const std::filesystem::path& folder);

// --- Both

void CopyFilesInApplication(const std::filesystem::path& folder);
// Writes the levels with the map that the list gives by itself, and copies both for the game.
void SaveAndGenerateFiles(const std::filesystem::path& folder, const LevelList& levels, const std::string& background,
                          const std::string& foreground);

}  // namespace leveltools::ChapterFiles
