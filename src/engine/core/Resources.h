#pragma once

#include <filesystem>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Finds the files under assets/ by their path without extension, in any letter case: "Images/Fx/black64".
// The folder is listed once, at the first question. A path is only ever looked up in that list, so no name can
// lead outside it.
class Resources {
public:
    // The nearest folder "assets" above the program, unless another was set.
    static const std::filesystem::path& Root();
    // The file with the first of the extensions (".svg") that exists. Logs nothing.
    static std::optional<std::filesystem::path> Find(std::string_view path,
                                                     std::initializer_list<std::string_view> extensions);
    // The paths of everything in and below a folder, sorted, spelled as on the disk.
    static std::vector<std::string> List(std::string_view folder);
    // A ".txt" or ".json" file without its byte order mark. A missing one is reported.
    static std::optional<std::string> LoadText(std::string_view path);
    static bool HasText(std::string_view path);

    // One warning for each path, however often it is asked for. `kind` is "picture", "sound" and the like.
    static void ReportMissing(std::string_view kind, std::string_view path);
    static void SetRoot(const std::filesystem::path& root);
    // Lays a folder over the root: its files come first. For content that a test brings along.
    static void AddOverlay(const std::filesystem::path& folder);
};

}  // namespace engine
