#include "engine/files/Files.h"

#include <fcntl.h>
#include <fmt/core.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <system_error>

#include "engine/core/Errors.h"

namespace engine::Files {
namespace {

namespace fs = std::filesystem;

constexpr mode_t kPrivateFile = 0600;
constexpr mode_t kPrivateFolder = 0700;

fs::path FolderOf(const fs::path& path) {
    return path.has_parent_path() ? path.parent_path() : ".";
}

fs::path WithSuffix(fs::path path, std::string_view suffix) {
    return path += suffix;
}

[[noreturn]] void Fail(std::string_view verb, const fs::path& path) {
    const int code = errno;
    const auto message = fmt::format("Could not {} {}: {}", verb, path.string(), std::generic_category().message(code));
    if (code != ENOENT) throw IOError(message);
    if (access(FolderOf(path).c_str(), F_OK) != 0) throw FolderNotFoundError(message);
    throw FileNotFoundError(message);
}

// An open file or folder. The streams of the standard library can neither flush to the disk nor set permissions.
class Descriptor {
public:
    Descriptor(const fs::path& path, int flags)
        : m_Path(path), m_Number(open(path.c_str(), flags | O_CLOEXEC, kPrivateFile)) {
        if (m_Number < 0) Fail("open", path);
    }
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;
    ~Descriptor() { close(m_Number); }

    int Number() const { return m_Number; }

    std::string ReadAll() const {
        std::string content;
        std::array<char, 16384> buffer;
        while (const ssize_t count = read(m_Number, buffer.data(), buffer.size())) {
            if (count < 0 && errno != EINTR) Fail("read", m_Path);
            if (count > 0) content.append(buffer.data(), static_cast<std::size_t>(count));
        }
        return content;
    }

    void WriteAll(std::string_view content) const {
        while (!content.empty()) {
            const ssize_t count = write(m_Number, content.data(), content.size());
            if (count < 0 && errno != EINTR) Fail("write", m_Path);
            if (count > 0) content.remove_prefix(static_cast<std::size_t>(count));
        }
    }

private:
    fs::path m_Path;
    int m_Number;
};

// Whether it is a private file with that content already. Then nothing has to wait for the disk.
bool Holds(const fs::path& path, std::string_view content) {
    struct stat status {};
    if (lstat(path.c_str(), &status) != 0 || status.st_mode != (S_IFREG | kPrivateFile)) return false;
    if (static_cast<std::size_t>(status.st_size) != content.size()) return false;
    try {
        return Read(path) == content;
    } catch (const IOError&) {
        return false;
    }
}

}  // namespace

std::string Read(const fs::path& path) {
    return Descriptor(path, O_RDONLY).ReadAll();
}

void WriteSafely(const fs::path& path, std::string_view content) {
    if (Holds(path, content)) return;
    CreateFolders(FolderOf(path));
    const Descriptor folder(FolderOf(path), O_RDONLY | O_DIRECTORY);
    // The temporary name is fixed, so that crashes leave no heap of them; two running games take turns at it.
    // Some file systems can neither lock nor flush a folder, which is no reason not to save.
    flock(folder.Number(), LOCK_EX);
    const fs::path temporary = WithSuffix(path, ".tmp");
    try {
        const Descriptor file(temporary, O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW);
        file.WriteAll(content);
        if (fsync(file.Number()) != 0) Fail("flush", temporary);
        if (rename(temporary.c_str(), path.c_str()) != 0) Fail("replace", path);
    } catch (const IOError&) {
        unlink(temporary.c_str());
        throw;
    }
    fsync(folder.Number());
}

void Append(const fs::path& path, std::string_view content) {
    Descriptor(path, O_WRONLY | O_CREAT | O_APPEND).WriteAll(content);
}

void CreateFolders(const fs::path& folder) {
    if (folder.empty() || access(folder.c_str(), F_OK) == 0) return;
    CreateFolders(folder.parent_path());
    if (mkdir(folder.c_str(), kPrivateFolder) != 0 && errno != EEXIST) Fail("create", folder);
}

bool IsSafeNamePart(std::string_view text) {
    return std::ranges::none_of(text, [](unsigned char c) { return c == '/' || c == '\\' || c < ' ' || c == 0x7f; });
}

}  // namespace engine::Files
