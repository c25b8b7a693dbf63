#pragma once

#include <filesystem>
#include <string>

// Names the files of the game's stores. It creates nothing.
namespace shell::StorageUtility {

// The settings that all players of this device share.
std::filesystem::path GetAppSavePath();
// One child's progress. Ids may come from a server: one that could lead out of the folder is an ArgumentError.
std::filesystem::path GetProfileSavePath(const std::string& profileId);
// The same in a family. Who plays there before there is a child isn't the player without a host, whose save stays.
std::filesystem::path GetSavePathAtHome(const std::string& profileId);

}  // namespace shell::StorageUtility
