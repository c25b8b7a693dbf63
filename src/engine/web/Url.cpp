#include "engine/web/Url.h"

#include <curl/curl.h>
#include <fmt/core.h>

#include "engine/core/Strings.h"

namespace engine {
namespace {

using CurlText = std::unique_ptr<char, decltype(&curl_free)>;

// The parser that will also make the connection: two parsers could see two different hosts in one address.
class UrlParser {
public:
    std::string Part(CURLUPart which) const {
        char* found = nullptr;
        curl_url_get(m_Url.get(), which, &found, 0);
        return found ? CurlText(found, curl_free).get() : "";
    }

    // A second text may be relative to the first.
    bool Read(const std::string& text) {
        return text.find('\0') == text.npos &&
               curl_url_set(m_Url.get(), CURLUPART_URL, text.c_str(), CURLU_NON_SUPPORT_SCHEME) == CURLUE_OK;
    }

private:
    std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> m_Url{curl_url(), curl_url_cleanup};
};

}  // namespace

std::optional<Url> Url::Parse(std::string_view text) {
    UrlParser url;
    if (!url.Read(std::string(text))) return std::nullopt;
    return Url{ToLower(url.Part(CURLUPART_SCHEME)), ToLower(url.Part(CURLUPART_HOST)), url.Part(CURLUPART_PORT),
               url.Part(CURLUPART_PATH), url.Part(CURLUPART_QUERY)};
}

std::string Url::WithoutQuery() const {
    return fmt::format("{}://{}{}{}{}", scheme, host, port.empty() ? "" : ":", port, path);
}

std::string ResolveUrl(const std::string& base, const std::string& link) {
    UrlParser url;
    return url.Read(base) && url.Read(link) ? url.Part(CURLUPART_URL) : "";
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
