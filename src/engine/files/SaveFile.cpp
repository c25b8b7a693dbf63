#include "engine/files/SaveFile.h"

#include <fmt/core.h>

#include "engine/core/Errors.h"
#include "engine/files/Files.h"

namespace engine {

std::string SaveFile::Read() const {
    return Files::Read(m_Path);
}

void SaveFile::Write(std::string_view content) {
    if (m_IsOnlyCopy) {
        std::error_code error;
        std::filesystem::rename(m_Path, AsidePath(), error);
        if (error && error != std::errc::no_such_file_or_directory) {
            throw IOError(fmt::format("Could not set {} aside: {}", m_Path.string(), error.message()));
        }
        m_IsOnlyCopy = false;
    }
    Files::WriteSafely(m_Path, content);
}

void SaveFile::SetAside() {
    m_IsOnlyCopy = true;
    if (const std::string content = Read(); !content.empty()) Files::WriteSafely(AsidePath(), content);
    m_IsOnlyCopy = false;
}

std::filesystem::path SaveFile::AsidePath() const {
    return m_Path.native() + ".bad";
}

}  // namespace engine
