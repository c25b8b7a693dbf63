#include "shell/root/StorageUtility.h"

#include "accounts/profiles/ProfileStorageUtility.h"
#include "engine/files/Folders.h"

namespace shell::StorageUtility {
namespace {

constexpr const char* kDataFolder = "data";

}  // namespace

std::filesystem::path GetAppSavePath() {
    return engine::Folders::PersistentData() / kDataFolder / "app.json";
}

std::filesystem::path GetProfileSavePath(const std::string& profileId) {
    return accounts::ProfileStorageUtility::ProfileStoragePath(profileId, kDataFolder);
}

}  // namespace shell::StorageUtility
