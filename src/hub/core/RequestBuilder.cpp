#include "hub/core/RequestBuilder.h"

#include "engine/audio/Mp3Decoder.h"
#include "engine/audio/WaveDecoder.h"
#include "engine/core/Crypto.h"
#include "engine/core/Strings.h"
#include "engine/files/Files.h"
#include "engine/graphics/Texture.h"
#include "engine/tasks/Waits.h"
#include "engine/web/Web.h"

namespace hub {
namespace {

using namespace engine;

std::string EncodePart(std::string_view text) {
    std::string encoded;
    for (const char letter : text) {
        if (letter == ' ') {
            encoded += '+';
        } else if (Contains("!()*", std::string_view(&letter, 1))) {
            encoded += letter;
        } else {
            encoded += letter == '~' ? "%7E" : EscapeUrl(std::string_view(&letter, 1));
        }
    }
    return encoded;
}

Task<> Forget(WebRequest request) {
    co_await Web::Send(std::move(request));
}

Task<> Deliver(RequestBuilder::Request request, CancellationToken token) {
    WebResponse answer = co_await Web::Send(request, token);
    if (request.receive) co_await request.receive(std::move(answer.body));
}

Task<> Decode(std::string song, std::function<void(SampledSound)> onSound) {
    constexpr float kSecondsPerFrame = 1;
    Mp3Decoder decoder(std::move(song));
    while (decoder.DecodeMore(kSecondsPerFrame)) co_await NextFrame();
    onSound(decoder.TakeSound());
}

}  // namespace

WebRequest& RequestBuilder::AppendJson(WebRequest& request, std::string json) {
    request.body = WebBody::Json(std::move(json));
    return request;
}

WebRequest& RequestBuilder::AppendBytes(WebRequest& request, std::string bytes, std::string mimetype) {
    request.body = {std::move(bytes), mimetype.empty() ? "application/octet-stream" : std::move(mimetype)};
    return request;
}

WebRequest& RequestBuilder::AppendFile(WebRequest& request, const std::filesystem::path& filePath,
                                       std::string mimetype) {
    return AppendBytes(request, Files::Read(filePath), std::move(mimetype));
}

RequestBuilder::Request& RequestBuilder::ExpectFileResponse(Request& request, std::filesystem::path targetFilePath) {
    return ExpectCustomResponse(
        request, [path = std::move(targetFilePath)](const std::string& body) { Files::WriteSafely(path, body); });
}

RequestBuilder::Request& RequestBuilder::ExpectImageResponse(Request& request,
                                                             std::function<void(const Texture*)> onImage) {
    return ExpectCustomResponse(request, [onImage, name = request.Describe()](const std::string& body) {
        onImage(Texture::FromBytes(body, name));
    });
}

RequestBuilder::Request& RequestBuilder::ExpectAudioResponse(Request& request, AudioType type,
                                                             std::function<void(SampledSound)> onSound) {
    if (type == AudioType::Wav) {
        return ExpectCustomResponse(request, [onSound](const std::string& body) { onSound(DecodeWave(body)); });
    }
    request.receive = [onSound](std::string body) { return Decode(std::move(body), onSound).WhileWanted(); };
    return request;
}

RequestBuilder::Request& RequestBuilder::ExpectAssetBundleResponse(
    Request& request, std::function<void(std::vector<Zip::Entry>)> onEntries, std::string checksum) {
    return ExpectCustomResponse(request, [onEntries, checksum](const std::string& body) {
        if (!checksum.empty() && Crypto::Sha256(body) != checksum)
            throw FormatError("The bundle is not the expected one");
        onEntries(Zip::Unpack(body));
    });
}

RequestBuilder::Request& RequestBuilder::ExpectCustomResponse(Request& request,
                                                              std::function<void(std::string)> handler) {
    request.receive = [handler](std::string body) {
        handler(std::move(body));
        return CompletedTask();
    };
    return request;
}

RequestBuilder::Request& RequestBuilder::ExpectNoResponse(Request& request) {
    request.receive = nullptr;
    return request;
}

Task<> RequestBuilder::Send(Request request, CancellationToken token) {
    return Deliver(std::move(request), std::move(token)).WhileWanted();
}

void RequestBuilder::SendAndForget(WebRequest request) {
    Forget(std::move(request));
}

std::string RequestBuilder::EncodeQuery(const FormFields& parameters) {
    std::vector<std::string> pairs;
    for (const auto& [name, value] : parameters) pairs.push_back(EncodePart(name) + "=" + EncodePart(value));
    return Join(pairs, "&");
}

void LogSplitUtility::Log(std::string_view report, const std::function<void(std::string_view)>& log) {
    constexpr std::size_t kLongest = 1000;
    do {
        log(report.substr(0, kLongest));
        report.remove_prefix(std::min(kLongest, report.size()));
    } while (!report.empty());
}

}  // namespace hub
