#include "standin/Service.h"

#include "engine/core/Json.h"

namespace standin {

Call::Call(const engine::WebRequest& request)
    : method(request.method), headers(request.headers), body(request.body.bytes) {
    std::optional<engine::Url> url = engine::Url::Parse(request.url);
    if (!url) throw engine::FormatError("That is no address");
    path = engine::UnescapeUrl(std::exchange(url->path, ""));
    query = engine::DecodeForm(url->query);
    origin = url->WithoutQuery();
}

std::optional<std::string> Call::PathAfter(std::string_view prefix) const {
    return path.starts_with(prefix) ? std::optional(path.substr(prefix.size())) : std::nullopt;
}

std::string Call::Query(std::string_view name) const {
    const auto found = std::ranges::find(query, name, &engine::FormFields::value_type::first);
    return found == query.end() ? "" : found->second;
}

WebResponse JsonAnswer(const engine::Json& document) {
    return {.headers = {{"Content-Type", "application/json"}},
            .body = document.dump(-1, ' ', false, engine::Json::error_handler_t::replace)};
}

}  // namespace standin
