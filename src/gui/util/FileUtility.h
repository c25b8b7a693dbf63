#pragma once

#include <filesystem>
#include <span>
#include <string>
#include <string_view>

namespace gui {

// Text files of the level designers, which lie in a folder beside the assets and not with the player's saves.
// A relative path starts in that folder; an absolute one is taken as it is.
// Failures are thrown.
class FileUtility {
public:
    static std::filesystem::path GetExternDataPath();

    // Without its byte order mark.
    static std::string LoadFileInTxt(const std::filesystem::path& path);
    static void SaveTxtInFile(std::string_view text, const std::filesystem::path& path);
    static void AppendLinesToFile(std::span<const std::string> lines, const std::filesystem::path& path);
};

}  // namespace gui
