#include "engine/web/Url.h"

#include <curl/curl.h>
#include <fmt/core.h>

#include "engine/core/Strings.h"

namespace engine {
namespace {

using CurlText = std::unique_ptr<char, decltype(&curl_free)>;

}  // namespace

// With the parser that will also make the connection: two parsers could see two different hosts in one address.
std::optional<Url> Url::Parse(std::string_view text) {
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
    if (text.find('\0') != text.npos || curl_url_set(url.get(), CURLUPART_URL, std::string(text).c_str(),
                                                     CURLU_NON_SUPPORT_SCHEME | CURLU_PATH_AS_IS) != CURLUE_OK) {
        return std::nullopt;
    }
    const auto part = [&](CURLUPart which) {
        char* found = nullptr;
        curl_url_get(url.get(), which, &found, 0);
        const CurlText kept(found, curl_free);
        return std::string(found ? found : "");
    };
    return Url{ToLower(part(CURLUPART_SCHEME)), ToLower(part(CURLUPART_HOST)), part(CURLUPART_PORT),
               part(CURLUPART_PATH), part(CURLUPART_QUERY)};
}

std::string Url::WithoutQuery() const {
    return fmt::format("{}://{}{}{}{}", scheme, host, port.empty() ? "" : ":", port, path);
}

std::string EscapeUrl(std::string_view text) {
    if (text.empty()) return "";
    return CurlText(curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size())), curl_free).get();
}

std::string EscapeUrlPath(std::string_view path) {
    return ReplaceAll(EscapeUrl(path), "%2F", "/");
}

std::string UnescapeUrl(std::string_view text) {
    if (text.empty()) return "";
    int length = 0;
    const CurlText plain(curl_easy_unescape(nullptr, text.data(), static_cast<int>(text.size()), &length), curl_free);
    return std::string(plain.get(), length);
}

std::string EncodeForm(const FormFields& fields) {
    std::vector<std::string> pairs;
    for (const auto& [name, value] : fields) pairs.push_back(EscapeUrl(name) + "=" + EscapeUrl(value));
    return Join(pairs, "&");
}

FormFields DecodeForm(std::string_view text) {
    FormFields fields;
    for (const std::string& pair : Split(ReplaceAll(text, "+", " "), '&')) {
        if (pair.empty()) continue;
        const std::size_t sign = pair.find('=');
        fields.emplace_back(UnescapeUrl(pair.substr(0, sign)),
                            sign == pair.npos ? "" : UnescapeUrl(pair.substr(sign + 1)));
    }
    return fields;
}

}  // namespace engine
