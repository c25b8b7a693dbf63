#include "hub/core/RequestBuilder.h"

#include "engine/core/Strings.h"
#include "engine/files/Files.h"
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

Task<> Send(WebRequest request) {
    co_await Web::Send(std::move(request));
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

void RequestBuilder::SendAndForget(WebRequest request) {
    Send(std::move(request));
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
