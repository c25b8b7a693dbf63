#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <utility>

namespace engine {

// A file that is read whole and replaced whole, and whose content can't be had again once it is lost.
// What has been set aside is never overwritten while it is the only copy: if the copy has failed, the next write
// renames the file first, and fails when that fails too. Failures are thrown as IOError.
class SaveFile {
public:
    explicit SaveFile(std::filesystem::path path) : m_Path(std::move(path)) {}

    const std::filesystem::path& Path() const { return m_Path; }
    std::string Read() const;

    void Write(std::string_view content);
    // Keeps what could not be understood as NAME.bad, in place of an older one. An empty file has nothing to keep.
    void SetAside();

private:
    std::filesystem::path AsidePath() const;

    std::filesystem::path m_Path;
    bool m_IsOnlyCopy = false;
};

}  // namespace engine
