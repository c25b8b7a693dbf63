#include "shell/root/StorageUtility.h"

#include "engine/core/Errors.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace shell::StorageUtility {
namespace {

std::filesystem::path DataFolder() {
    return engine::Folders::PersistentData() / "data";
}

}  // namespace

std::filesystem::path GetAppSavePath() {
    return DataFolder() / "app.json";
}

std::filesystem::path GetProfileSavePath(const std::string& profileId) {
    if (!engine::Files::IsSafeNamePart(profileId)) {
        throw engine::ArgumentError("A profile id must not hold a path separator or a control character");
    }
    return DataFolder() / ("profile_" + profileId + ".json");
}

}  // namespace shell::StorageUtility
