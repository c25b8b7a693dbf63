#pragma once

#include <filesystem>
#include <string>

namespace accounts::ProfileStorageUtility {

// The file of one profile in a product's folder. Ids may come from a server: one that could lead out of the folder is
// an ArgumentError.
std::filesystem::path ProfileStoragePath(const std::string& profileId, const std::string& product);

}  // namespace accounts::ProfileStorageUtility
