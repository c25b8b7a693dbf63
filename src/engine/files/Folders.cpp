#include "engine/files/Folders.h"

#include <pwd.h>
#include <unistd.h>

#include <cstdlib>

#include "engine/core/Errors.h"

namespace engine::Folders {
namespace {

namespace fs = std::filesystem;

fs::path& UserRoot() {
    static fs::path root;
    return root;
}

// The XDG rules say that a relative path in a variable counts as not set.
bool IsAbsolute(const char* path) {
    return path && fs::path(path).is_absolute();
}

fs::path Home() {
    if (const char* home = std::getenv("HOME"); IsAbsolute(home)) return home;
    if (const passwd* user = getpwuid(getuid()); user && IsAbsolute(user->pw_dir)) return user->pw_dir;
    throw FolderNotFoundError("The user has no home folder");
}

fs::path XdgFolder(const char* variable, const char* belowHome) {
    const char* chosen = std::getenv(variable);
    return (IsAbsolute(chosen) ? fs::path(chosen) : Home() / belowHome) / "duzavur";
}

}  // namespace

fs::path PersistentData() {
    return UserRoot().empty() ? XdgFolder("XDG_DATA_HOME", ".local/share") : UserRoot();
}

fs::path Config() {
    return UserRoot().empty() ? XdgFolder("XDG_CONFIG_HOME", ".config") : UserRoot() / "config";
}

fs::path Cache() {
    return UserRoot().empty() ? XdgFolder("XDG_CACHE_HOME", ".cache") : UserRoot() / "cache";
}

void SetUserRoot(const fs::path& root) {
    UserRoot() = root.empty() ? root : fs::absolute(root);
}

bool HasUserRoot() {
    return !UserRoot().empty();
}

}  // namespace engine::Folders
