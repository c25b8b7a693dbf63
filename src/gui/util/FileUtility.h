#pragma once

#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace gui {

// Text files of the level designers, which lie in a folder of their own among the user's data.
// A relative path starts in that folder; an absolute one is taken as it is.
// Failures are thrown.
class FileUtility {
public:
    static std::filesystem::path GetExternDataPath();
    // The folder beside it, for what the tools write: chapters, recordings and results.
    static std::filesystem::path GetTargetPath();
    // Backslashes become slashes.
    static std::string ConvertFilePathToResourcePath(std::string_view path);
    // Sorted, and without the folders in it.
    static std::vector<std::string> ListDirectoryFiles(const std::filesystem::path& folder);

    // Without its byte order mark.
    static std::string LoadFileInTxt(const std::filesystem::path& path);
    static void SaveTxtInFile(std::string_view text, const std::filesystem::path& path);
    static void AppendLinesToFile(std::span<const std::string> lines, const std::filesystem::path& path);
    // The game leaves no pictures on a player's disk: this only says so, as an error.
    static void SaveBytes(const std::filesystem::path& path, std::string_view bytes);
};

}  // namespace gui
