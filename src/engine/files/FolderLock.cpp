#include "engine/files/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

#include "engine/core/Errors.h"
#include "engine/files/Files.h"

namespace engine {

// The file is never removed: a game that had just opened it would then lock another one than the next game does.
FolderLock::FolderLock(const std::filesystem::path& folder) {
    try {
        Files::CreateFolders(folder);
    } catch (const IOError&) {
        return;  // The first save will say so.
    }
    m_File = open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    m_IsHeldByAnother = m_File >= 0 && flock(m_File, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
}

FolderLock::~FolderLock() {
    if (m_File >= 0) close(m_File);
}

}  // namespace engine
