#pragma once

#include <filesystem>

namespace engine {

// Keeps a folder to one process, so that two games never save over each other's progress.
// It holds until it is destroyed or the process ends, however that ends: there is no stale lock to clear away.
// Where a folder can't be locked, on a read-only disk say, nobody is kept out.
class FolderLock {
public:
    // Makes the folder if it is missing. Never waits.
    explicit FolderLock(const std::filesystem::path& folder);
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;
    ~FolderLock();

    bool IsHeldByAnother() const { return m_IsHeldByAnother; }

private:
    int m_File = -1;
    bool m_IsHeldByAnother = false;
};

}  // namespace engine
