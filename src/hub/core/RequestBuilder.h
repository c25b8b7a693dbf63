#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "backend/http/WebRequestBuilder.h"
#include "engine/audio/SampledSound.h"
#include "engine/os/Zip.h"
#include "engine/tasks/Task.h"
#include "engine/web/WebRequest.h"

namespace engine {
class Texture;
}

namespace hub {

// Puts requests together: each answers the request that it was given, with something more in it.
namespace RequestBuilder {

// A request that also says what becomes of its answer's body.
struct Request : engine::WebRequest {
    std::function<engine::Task<>(std::string body)> receive;
};

enum class AudioType { Mpeg, Wav };

using backend::WebRequestBuilder::AppendFormData;
using backend::WebRequestBuilder::BuildRequest;
using backend::WebRequestBuilder::DeserializeJsonResponse;

engine::WebRequest& AppendJson(engine::WebRequest& request, std::string json);
// Without a type they are just bytes.
engine::WebRequest& AppendBytes(engine::WebRequest& request, std::string bytes, std::string mimetype = {});
engine::WebRequest& AppendFile(engine::WebRequest& request, const std::filesystem::path& filePath,
                               std::string mimetype = {});

// The last of these counts. A body that is no such thing fails the request, but a picture is only none then.
Request& ExpectFileResponse(Request& request, std::filesystem::path targetFilePath);
Request& ExpectImageResponse(Request& request, std::function<void(const engine::Texture*)> onImage);
// Decoding an MP3 takes some frames.
Request& ExpectAudioResponse(Request& request, AudioType type, std::function<void(engine::SampledSound)> onSound);
// A zip archive; with a `checksum`, only the one that has this SHA-256.
Request& ExpectAssetBundleResponse(Request& request, std::function<void(std::vector<engine::Zip::Entry>)> onEntries,
                                   std::string checksum = {});
Request& ExpectCustomResponse(Request& request, std::function<void(std::string)> handler);
Request& ExpectNoResponse(Request& request);
// Ends when the body has become what was expected. It is withdrawn when nobody holds or awaits the task any more.
[[nodiscard]] engine::Task<> Send(Request request, engine::CancellationToken token = {});
// A failure is logged.
void SendAndForget(engine::WebRequest request);

// As a form in a browser writes a query: a blank is "+".
std::string EncodeQuery(const engine::FormFields& parameters);

}  // namespace RequestBuilder

namespace LogSplitUtility {

// Hands a long text on in pieces, for a log that would cut it off.
void Log(std::string_view report, const std::function<void(std::string_view)>& log);

}  // namespace LogSplitUtility
}  // namespace hub
