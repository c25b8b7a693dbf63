#include "standin/Service.h"

#include "engine/core/Json.h"

namespace standin {

using namespace engine;

namespace {

// What comes before the mark, which is eaten with it.
std::string_view TakeUpTo(std::string_view& text, std::string_view mark) {
    const std::size_t end = text.find(mark);
    if (end == text.npos) throw FormatError("That is no multipart form");
    return std::exchange(text, text.substr(end + mark.size())).substr(0, end);
}

std::string Attribute(std::string_view head, const std::string& name) {
    const std::string opening = "; " + name + "=\"";
    if (head.find(opening) == head.npos) return "";
    TakeUpTo(head, opening);
    return std::string(TakeUpTo(head, "\""));
}

}  // namespace

Call::Call(const WebRequest& request) : method(request.method), headers(request.headers), body(request.body.bytes) {
    std::optional<Url> url = Url::Parse(request.url);
    if (!url) throw FormatError("That is no address");
    path = UnescapeUrl(std::exchange(url->path, ""));
    query = DecodeForm(url->query);
    origin = url->WithoutQuery();
}

std::optional<std::string> Call::PathAfter(std::string_view prefix) const {
    return path.starts_with(prefix) ? std::optional(path.substr(prefix.size())) : std::nullopt;
}

std::string Call::Query(std::string_view name) const {
    const auto found = std::ranges::find(query, name, &FormFields::value_type::first);
    return found == query.end() ? "" : found->second;
}

WebResponse JsonAnswer(const Json& document) {
    return {.headers = {{"Content-Type", "application/json"}},
            .body = document.dump(-1, ' ', false, Json::error_handler_t::replace)};
}

// Its first line is its boundary.
std::vector<WebBody::Part> ReadMultipart(std::string_view body) {
    const std::string boundary = "\r\n" + std::string(TakeUpTo(body, "\r\n"));
    std::vector<WebBody::Part> parts;
    while (!body.starts_with("--")) {
        const std::string_view head = TakeUpTo(body, "\r\n\r\n");
        parts.push_back({Attribute(head, "name"), std::string(TakeUpTo(body, boundary)), Attribute(head, "filename")});
    }
    return parts;
}

}  // namespace standin
