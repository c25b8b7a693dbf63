#include "shell/root/StorageUtility.h"

#include "accounts/profiles/ProfileStorageUtility.h"
#include "engine/files/Folders.h"
#include "hub/core/ProfileAutoStateTransferor.h"
#include "profiles/model/Profile.h"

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

std::filesystem::path GetSavePathAtHome(const std::string& profileId) {
    if (profileId == profiles::Profile::DefaultId) return GetProfileSavePath("nobody");
    if (profileId == hub::kPlayerWithoutHostId) return GetProfileSavePath(std::string(profiles::Profile::DefaultId));
    return GetProfileSavePath(profileId);
}

}  // namespace shell::StorageUtility
