/*
 * Reads, writes, appends and lists files for the tools, with paths resolved against one data
 * folder. The methods that touch files join their argument to GetExternDataPath() with the path
 * operator /, which drops its left side when the right side is absolute. GetTargetPath() only
 * names a sibling folder and is not used by the other methods here.
 */
#include "gui/util/FileUtility.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace gui {

using namespace engine;

std::filesystem::path FileUtility::GetExternDataPath() {
    return Folders::PersistentData() / "Data";
}

std::filesystem::path FileUtility::GetTargetPath() {
    return Folders::PersistentData() / "Target";
}

std::string FileUtility::ConvertFilePathToResourcePath(std::string_view path) {
    return ReplaceAll(path, "\\", "/");
}

std::vector<std::string> FileUtility::ListDirectoryFiles(const std::filesystem::path& folder) {
    std::error_code error;
    std::vector<std::string> files;
    // The results are full paths, not names relative to the folder. The error code covers only the
    // opening of the folder.
    for (const auto& entry : std::filesystem::directory_iterator(GetExternDataPath() / folder, error)) {
        if (entry.is_regular_file()) files.push_back(ConvertFilePathToResourcePath(entry.path().string()));
    }
    // A folder that cannot be opened gives an end iterator, so the loop runs zero times and the
    // failure shows up only here.
    if (error) throw IOError(folder.string() + ": " + error.message());
    // Directory iteration has no defined order. The sort compares text, so "10.txt" comes before
    // "2.txt".
    std::ranges::sort(files);
    return files;
}

std::string FileUtility::LoadFileInTxt(const std::filesystem::path& path) {
    constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";
    const std::string text = Files::Read(GetExternDataPath() / path);
    return text.starts_with(kByteOrderMark) ? text.substr(kByteOrderMark.size()) : text;
}

void FileUtility::SaveTxtInFile(std::string_view text, const std::filesystem::path& path) {
    Files::WriteSafely(GetExternDataPath() / path, text);
}

void FileUtility::AppendLinesToFile(std::span<const std::string> lines, const std::filesystem::path& path) {
    std::string text;
    // The last line gets its line break too, so the next append starts on a line of its own.
    for (const std::string& line : lines) text += line + '\n';
    const std::filesystem::path file = GetExternDataPath() / path;
    Files::CreateFolders(file.parent_path());
    Files::Append(file, text);
}

void FileUtility::SaveBytes(const std::filesystem::path& path, std::string_view) {
    Log::Error("NO OP: ot saving to file system: " + path.string());
}

}  // namespace gui
