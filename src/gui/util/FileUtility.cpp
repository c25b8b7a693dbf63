#include "gui/util/FileUtility.h"

#include "engine/core/Resources.h"
#include "engine/files/Files.h"

namespace gui {

using namespace engine;

std::filesystem::path FileUtility::GetExternDataPath() {
    return (Resources::Root() / ".." / "Data").lexically_normal();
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
    for (const std::string& line : lines) text += line + '\n';
    const std::filesystem::path file = GetExternDataPath() / path;
    Files::CreateFolders(file.parent_path());
    Files::Append(file, text);
}

}  // namespace gui
