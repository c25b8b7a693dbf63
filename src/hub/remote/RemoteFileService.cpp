/*
 * Fetches files, music and archives from the web, and keeps the files and the music in one folder.
 * LoadFile and GetAudioFile look whether a copy exists and then hand over to the function that
 * reads it or the one that fetches it. Failures that are caught here mostly travel in the answer
 * as an exception, so a caller has to look at the Result before using it.
 */
#include "hub/remote/RemoteFileService.h"

#include "engine/audio/AudioClip.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/tasks/Beside.h"
#include "engine/web/Web.h"
#include "hub/core/RequestBuilder.h"
#include "hub/remote/SavWav.h"

namespace hub::RemoteFileService {

using namespace engine;

std::filesystem::path GetStoragePath(const std::string& fileName) {
    return Folders::PersistentData() / RemoteFolderName / fileName;
}

// Only the existence of the copy counts. When it exists but can't be read, the error is answered
// and the web isn't tried; Forget clears the way for a new one.
Answer<std::string> LoadFile(std::string url, std::string fileName, bool skipCache) {
    const bool isKept = !skipCache && std::filesystem::exists(GetStoragePath(fileName));
    return isKept ? LoadFileFromStore(std::move(fileName)) : LoadFileFronUrl(std::move(url), std::move(fileName));
}

Answer<std::string> LoadFileFronUrl(std::string url, std::string fileName) {
    try {
        const WebResponse answer = co_await Web::Send({.url = url});
        // The body is copied into the work, since it is still needed for the answer. The answer
        // waits for the write, and a failed write is answered as an error although the text had
        // arrived.
        co_await Beside([path = GetStoragePath(fileName), body = answer.body] { Files::WriteSafely(path, body); });
        co_return answer.body;
    } catch (const Error&) {
        co_return std::current_exception();
    }
}

Answer<std::string> LoadFileFromStore(std::string fileName) {
    try {
        co_return Files::Read(GetStoragePath(fileName));
    } catch (const Error& error) {
        Log::Warning(error.what());
        co_return std::current_exception();
    }
}

// The name must come without ".wav": "song" is saved and looked for as song.wav, but "song.wav"
// would be saved under that name and looked for as song.wav.wav.
Answer<const AudioClip*> GetAudioFile(std::string url, std::string fileName, bool skipChache) {
    const std::filesystem::path path = GetStoragePath(fileName + ".wav");
    if (!skipChache && std::filesystem::exists(path)) co_return co_await GetAudioFileFromStore(path.string());
    co_return co_await GetAudioFileFromWeb(std::move(url), std::move(fileName));
}

Task<const AudioClip*> GetAudioFileFromWeb(std::string url, std::string fileName) {
    RequestBuilder::Request request{{.url = url}};
    // Filled by the callback while the request runs, so it has to live until Send has ended.
    SampledSound song;
    RequestBuilder::ExpectAudioResponse(request, RequestBuilder::AudioType::Mpeg,
                                        [&song](SampledSound decoded) { song = std::move(decoded); });
    try {
        co_await RequestBuilder::Send(request);
    } catch (const Error& error) {
        Log::Error(error.what());
        co_return nullptr;
    }
    // The decoded sound is saved as a WAVE file first and then loaded from it, so a first playing
    // and a later one use the same file.
    co_await SavWav::Save(std::string(RemoteFolderName) + "/" + fileName, std::move(song));
    co_return AudioClip::FromWave(GetStoragePath(fileName + ".wav"));
}

Answer<const AudioClip*> GetAudioFileFromStore(std::string fileName) {
    try {
        // A copy that is no proper WAVE file is deleted, and the next GetAudioFile goes to the web
        // again. After other errors the file stays, as it may be readable later.
        co_return AudioClip::FromWave(fileName);
    } catch (const FormatError&) {
        // A failed deletion must not throw here, or it would replace the error that is to be
        // answered.
        std::error_code ignored;
        std::filesystem::remove(fileName, ignored);
        co_return std::current_exception();
    } catch (const Error&) {
        co_return std::current_exception();
    }
}

// Whoever publishes a new version gives it a new address too, so the number only serves the log.
Answer<std::vector<Zip::Entry>> GetWebAssetBundle(std::string url, std::uint32_t version) {
    try {
        const WebResponse answer = co_await Web::Send({.url = url});
        Log::Info(fmt::format("Asset bundle of version {}: {} bytes", version, answer.body.size()));
        // Unpacked within the try, so a damaged archive is answered as an error just like a failed
        // request.
        co_return Zip::Unpack(answer.body);
    } catch (const Error&) {
        co_return std::current_exception();
    }
}

// A file that isn't there is no error. Music is kept with ".wav" after its name, so here the name
// needs that ending.
void Forget(const std::string& fileName) {
    std::error_code ignored;
    std::filesystem::remove(GetStoragePath(fileName), ignored);
}

framework::Result<int> ClearCacheDirectory() {
    try {
        // Subfolders and what is in them stay. A folder that doesn't exist yet is answered as an
        // error, and so is a file that can't be deleted; those removed before it are gone.
        for (const auto& entry : std::filesystem::directory_iterator(GetStoragePath({}))) {
            if (entry.is_regular_file()) std::filesystem::remove(entry);
        }
        return 0;
    } catch (const std::filesystem::filesystem_error&) {
        return std::current_exception();
    }
}

}  // namespace hub::RemoteFileService
