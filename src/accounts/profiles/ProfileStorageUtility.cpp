/*
 * Builds the path of a profile's file and refuses an unsafe id before any path is made.
 */
#include "accounts/profiles/ProfileStorageUtility.h"

#include "engine/core/Errors.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

std::filesystem::path accounts::ProfileStorageUtility::ProfileStoragePath(const std::string& profileId,
                                                                          const std::string& product) {
    if (!engine::Files::IsSafeNamePart(profileId)) {
        throw engine::ArgumentError("A profile id must not hold a path separator or a control character");
    }
    // Id "7" and product "maths" give maths/profile_7.json below the persistent data folder.
    return engine::Folders::PersistentData() / product / ("profile_" + profileId + ".json");
}
