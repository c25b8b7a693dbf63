/*
 * Writes and reads a designer chapter's folder: a level file and a map file, both JSON.
 * SaveAndGenerateFiles is the full path: it lays the levels out as a chain of nodes, writes the
 * map, writes the levels with the ids of those nodes, then reads both files back to copy them
 * under the game's names. LoadFile and ComputeLvlPtoListFromChapter go the other way. Nodes link
 * to each other by address in memory, but by id in the file.
 */
#include "leveltools/chapters/ChapterFiles.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/files/Files.h"
#include "gui/util/FileUtility.h"

namespace leveltools {

using namespace engine;
using levels::LevelPrototype;
using levels::LvlNode;
using levels::LvlNodes;
namespace fs = std::filesystem;

namespace {

constexpr int kNodesPerRow = 9;

// --- Texts

// What a parser in any language reads back as the same number: 150, not 150.0, and 0.1, not 0.10000000149.
Json NumberToJson(float value) {
    const float whole = std::round(value);
    return value == whole ? Json(static_cast<std::int64_t>(whole)) : ParseJson(fmt::format("{}", value));
}

// One value a line, and no space after the colon.
void WriteIndented(const Json& value, int depth, std::string& text) {
    if (!value.is_structured()) {
        text += value.dump();
        return;
    }
    const auto newLine = [&](int tabs) { text += '\n' + std::string(tabs, '\t'); };
    text += value.is_object() ? '{' : '[';
    // An empty list or object also gets both line breaks, so it takes three lines: the opening
    // bracket, a line of tabs and the closing bracket.
    newLine(depth + 1);
    for (bool isFirst = true; const auto& [key, member] : value.items()) {
        if (!std::exchange(isFirst, false)) {
            text += ',';
            newLine(depth + 1);
        }
        // The key goes through Json to be quoted and escaped. For a list, items() gives the
        // positions as keys, which are left out.
        if (value.is_object()) text += Json(key).dump() + ':';
        WriteIndented(member, depth + 1, text);
    }
    newLine(depth);
    text += value.is_object() ? '}' : ']';
}

// --- Parts of the two files

Json IdsOf(const std::vector<LvlNode*>& nodes) {
    // Named as an array from the start, so that a node without links is stored as [] and not as
    // null.
    Json ids = Json::array();
    for (const LvlNode* node : nodes) ids.push_back(node->m_LvlID);
    return ids;
}

Json ToNodeInfo(const LvlNode& node) {
    return {
        {"Lvl_index", node.m_LvlID},
        {"NodesNext", IdsOf(node.m_LNodesNext)},
        {"NodesPrec", IdsOf(node.m_LNodesPrec)},
        {"Pos", {NumberToJson(node.m_IcoPosition.x), NumberToJson(node.m_IcoPosition.y)}},
    };
}

int MostStars(const LevelPrototype& level) {
    // The first flag decides by itself: with m_ShowStarNbCoup set a level counts 3, whatever the
    // other flag says. Levels of 3, 2 and 1 stars make a nbStarMax of 6.
    return level.m_ShowStarNbCoup ? 3 : level.m_ShowStarYum ? 2 : 1;
}

// Also for a path that ends with a separator.
std::string NameOf(const fs::path& folder) {
    return (folder.has_filename() ? folder : folder.parent_path()).filename().string();
}

}  // namespace

// --- Folders

fs::path ChapterFiles::Root() {
    const fs::path root = gui::FileUtility::GetTargetPath() / "ChaptersData";
    Files::CreateFolders(root);
    return root;
}

fs::path ChapterFiles::FolderOf(std::string_view chapterName) {
    // An empty name or "." would mean the root itself and ".." its parent, and OpenChapter::Delete
    // removes the whole folder that is answered here.
    if (!Files::IsSafeNamePart(chapterName) || chapterName.empty() || chapterName == "." || chapterName == "..") {
        throw ArgumentError(fmt::format("\"{}\" is no name for a chapter", chapterName));
    }
    return Root() / chapterName;
}

std::vector<std::string> ChapterFiles::FolderNames(const fs::path& parent) {
    std::vector<std::string> names;
    std::error_code error;
    // A parent that can't be opened sets the error and gives no entries, so the loop is skipped
    // and the check after it throws with the parent's path.
    for (const auto& entry : fs::directory_iterator(parent, error)) {
        if (entry.is_directory()) names.push_back(entry.path().filename().string());
    }
    if (error) throw IOError(fmt::format("{}: {}", parent.string(), error.message()));
    std::ranges::sort(names);
    return names;
}

// The target folder must exist already, since copy_file makes none.
void ChapterFiles::CopyFiles(const fs::path& from, const fs::path& to) {
    for (const auto& entry : fs::directory_iterator(from)) {
        if (!entry.is_regular_file()) continue;
        fs::copy_file(entry.path(), to / entry.path().filename(), fs::copy_options::overwrite_existing);
    }
}

// --- The map

LvlNodes ChapterFiles::CreateListeNodeFromLPto(const LevelList& levels) {
    constexpr Vector2 kFirst{150, 150};
    constexpr Vector2 kStep{80, 150};
    // The last of nine places in a row lies at 150 + 80 * 8 = 790. Level 8 stands there at height
    // 150. Level 9 starts the second row below it, at 790 and 150 + 150 + 50 = 350, since its
    // number is odd, and level 10 follows to the left at 710 and 300.
    constexpr float kLastX = kFirst.x + kStep.x * (kNodesPerRow - 1);
    constexpr float kOddNodesLower = 50;

    LvlNodes nodes;
    for (int i = 0; i < std::ssize(levels); ++i) {
        const int row = i / kNodesPerRow;
        const float along = kStep.x * static_cast<float>(i % kNodesPerRow);
        const Vector2 position{row % 2 == 0 ? kFirst.x + along : kLastX - along,
                               kFirst.y + kStep.y * static_cast<float>(row) + (i % 2 == 1 ? kOddNodesLower : 0)};
        // This address is taken before the next node is added and used afterwards, so LvlNodes
        // must not move its elements when it grows.
        LvlNode* const previous = nodes.empty() ? nullptr : &nodes.back();
        levels::ConnectNodes(previous, &AddNode(nodes, position));
    }
    return nodes;
}

LvlNode& ChapterFiles::AddNode(LvlNodes& nodes, Vector2 position) {
    // The id is the count before the node is added, so the first one in an empty list gets 0.
    return nodes.emplace_back(LvlNode{.m_LvlID = static_cast<int>(nodes.size()), .m_IcoPosition = position});
}

Json ChapterFiles::MenuLvlInfoToData(const LvlNodes& nodes, const std::string& background,
                                     const std::string& foreground) {
    Json entries = Json::object();
    // The key counts places in the list, while the entry's Lvl_index holds the node's own id,
    // which may differ.
    for (std::size_t i = 0; i < nodes.size(); ++i) entries[fmt::format("Lvl_{}", i)] = ToNodeInfo(nodes[i]);
    return {{"Fond", background}, {"Foreground", foreground}, {"NbrLevel", nodes.size()}, {"ListLevel", entries}};
}

void ChapterFiles::SaveNodeFile(const fs::path& folder, const LvlNodes& nodes, const std::string& background,
                                const std::string& foreground) {
    Files::WriteSafely(folder / kMap, MenuLvlInfoToData(nodes, background, foreground).dump());
}

std::optional<ChapterMap> ChapterFiles::LoadFile(const fs::path& folder) {
    const fs::path file = folder / kMap;
    if (!fs::exists(file)) return std::nullopt;
    const std::string text = Files::Read(file);
    ChapterMap map;
    try {
        // A decoder that answers false leads to the last throw. One that throws has the file's
        // path put in front of its message.
        if (levels::DecodeChapterInfoFromJSON(text, map.background, map.foreground, map.nodes)) return map;
    } catch (const FormatError& error) {
        throw FormatError(fmt::format("{}: {}", file.string(), error.what()));
    }
    throw FormatError(fmt::format("{} is no chapter map", file.string()));
}

// --- The levels

void ChapterFiles::GenerateJSONChapter(const fs::path& folder, const LevelList& levels, const LvlNodes& nodes) {
    int stars = 0;
    for (const auto& level : levels) stars += MostStars(*level);

    Json entries = Json::array();
    // Levels and nodes are paired by place, up to the end of the shorter list. The stars above are
    // summed over the whole level list.
    for (std::size_t i = 0; i < std::min(levels.size(), nodes.size()); ++i) {
        entries.push_back(levels[i]->DataToJson());
        entries.back()["levelId"] = std::to_string(nodes[i].m_LvlID);
    }
    std::string text;
    WriteIndented({{"chapterId", NameOf(folder)}, {"nbStarMax", stars}, {"levels", std::move(entries)}}, 0, text);
    Files::WriteSafely(folder / kLevels, text);
}

LevelList ChapterFiles::ComputeLvlPtoListFromChapter(const fs::path& folder) {
    const std::string file = (folder / kLevels).string();
    // Read stays outside the try, so that a failure to read keeps its own type and isn't reported
    // as a wrong format.
    const std::string text = Files::Read(file);
    LevelList levels;
    try {
        const Json chapter = ParseJson(text);
        for (const Json& entry : chapter.at("levels").get_ref<const Json::array_t&>()) {
            // A level's id is its place in the list, counted from "0"; the stored levelId is not
            // consulted.
            levels.push_back(LevelPrototype::BuildFromJson(
                entry.at("config"), NameOf(folder), std::to_string(levels.size()), levels::Decode::WithEquation));
        }
    } catch (const std::exception& error) {
        throw FormatError(fmt::format("{}: {}", file, error.what()));
    }
    return levels;
}

// --- Both

void ChapterFiles::CopyFilesInApplication(const fs::path& folder) {
    const auto copy = [&](const char* file, std::string_view newName) {
        // For the folder "01" the two names become Chapter01.txt and MenuLevel01.txt.
        gui::FileUtility::SaveTxtInFile(Files::Read(folder / file), fmt::format("{}{}.txt", newName, NameOf(folder)));
    };
    copy(kLevels, "Chapter");
    copy(kMap, "MenuLevel");
}

void ChapterFiles::SaveAndGenerateFiles(const fs::path& folder, const LevelList& levels, const std::string& background,
                                        const std::string& foreground) {
    // The same node list feeds both files, so their ids agree. The copying comes last because it
    // reads the files just written.
    const LvlNodes nodes = CreateListeNodeFromLPto(levels);
    SaveNodeFile(folder, nodes, background, foreground);
    GenerateJSONChapter(folder, levels, nodes);
    CopyFilesInApplication(folder);
}

}  // namespace leveltools
