/*
 * Looks up headers, encodes form parts into one body, and words a request or its failure for
 * errors and logs. WebError::Of begins its text with Describe, so whatever Describe leaves out of
 * an address is missing there too. Of an answer that had begun, such an error takes the status and
 * the headers but not the body.
 */
#include "engine/web/WebRequest.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/core/Crypto.h"
#include "engine/core/Strings.h"

namespace engine {
namespace {

// As browsers write it, so that no name can end its line or its quotes.
std::string OnOneLine(std::string_view text) {
    return ReplaceAll(ReplaceAll(ReplaceAll(text, "\"", "%22"), "\r", "%0D"), "\n", "%0A");
}

}  // namespace

std::optional<std::string> WebHeaders::Find(std::string_view name) const {
    for (const auto& [each, value] : m_Headers) {
        if (EqualsIgnoreCase(each, name)) return value;
    }
    return std::nullopt;
}

WebBody WebBody::Multipart(const std::vector<Part>& parts) {
    // Sixteen random bytes give 32 hex digits. The parts are not searched for the boundary: its
    // length alone makes a clash with their content improbable.
    const std::string boundary = Crypto::ToHex(Crypto::RandomBytes(16));
    std::string bytes;
    for (const Part& part : parts) {
        bytes += fmt::format("--{}\r\nContent-Disposition: form-data; name=\"{}\"", boundary, OnOneLine(part.name));
        if (!part.fileName.empty()) bytes += fmt::format("; filename=\"{}\"", OnOneLine(part.fileName));
        if (!part.contentType.empty()) bytes += "\r\nContent-Type: " + OnOneLine(part.contentType);
        // The empty line ends the part's head. The bytes follow unescaped, and the line break
        // after them belongs to the next boundary, not to the content.
        bytes += fmt::format("\r\n\r\n{}\r\n", part.bytes);
    }
    bytes += fmt::format("--{}--\r\n", boundary);
    return {std::move(bytes), "multipart/form-data; boundary=" + boundary};
}

std::string WebRequest::Describe() const {
    if (const auto address = Url::Parse(url)) return method + ' ' + address->WithoutQuery();
    // What a deployment names may lack its "https://", and only the rest tells which setting that is.
    const std::string place = url.substr(0, url.find_first_of("?#"));
    // Spaces, control characters and bytes beyond ASCII fail whether char is signed or not. An '@'
    // may follow a user name and password, so it hides the whole place.
    const auto isPlain = [](char each) { return each > ' ' && each < 127 && each != '@'; };
    return method + ' ' + (!place.empty() && std::ranges::all_of(place, isPlain) ? place : "(no address)");
}

WebError WebError::Of(Kind kind, const WebRequest& request, std::string_view why, const WebResponse& begun,
                      std::source_location origin) {
    return {kind, fmt::format("{}: {}", request.Describe(), why), {begun.status, begun.headers}, origin};
}

}  // namespace engine
