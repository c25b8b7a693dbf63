#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

#include "engine/os/Zip.h"
#include "engine/tasks/Task.h"
#include "framework/core/Result.h"

namespace engine {
class AudioClip;
}

// Files that the maker serves. Each is kept under a name of the caller's, and from then on comes from there: neither
// another address nor its age brings a new one. What can't be fetched whole is not kept.
namespace hub::RemoteFileService {

template <class T>
using Answer = engine::Task<framework::Result<T>>;

inline constexpr char RemoteFolderName[] = "remoteFiles";

std::filesystem::path GetStoragePath(const std::string& fileName);

Answer<std::string> LoadFile(std::string url, std::string fileName, bool skipCache);
Answer<std::string> LoadFileFronUrl(std::string url, std::string fileName);
Answer<std::string> LoadFileFromStore(std::string fileName);

// Music. It may be none: then it could not be fetched, and the log says why.
Answer<const engine::AudioClip*> GetAudioFile(std::string url, std::string fileName, bool skipChache);
engine::Task<const engine::AudioClip*> GetAudioFileFromWeb(std::string url, std::string fileName);
// Takes the whole path.
Answer<const engine::AudioClip*> GetAudioFileFromStore(std::string fileName);

// An archive of resources, which is not kept.
Answer<std::vector<engine::Zip::Entry>> GetWebAssetBundle(std::string url, std::uint32_t version);

// For a caller who could make nothing of a file, so that the next time brings a new one.
void Forget(const std::string& fileName);
// All of them. Answers 0.
framework::Result<int> ClearCacheDirectory();

}  // namespace hub::RemoteFileService
