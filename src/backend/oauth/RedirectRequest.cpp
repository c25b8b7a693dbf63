/*
 * Takes the first line of an HTTP request apart, and keeps the path and three fields of the query.
 * Later lines aren't looked at.
 */
#include "backend/oauth/RedirectRequest.h"

#include <algorithm>

#include "engine/core/Strings.h"
#include "engine/web/Url.h"

namespace backend {
namespace {

using namespace engine;

constexpr std::size_t kLongestError = 40;

bool IsPlainWord(std::string_view text) {
    // Neither a space nor a line break can pass, so the text can't forge a log line. An empty one
    // passes.
    return text.size() <= kLongestError && text.find_first_not_of("abcdefghijklmnopqrstuvwxyz_") == text.npos;
}

}  // namespace

std::optional<RedirectRequest> RedirectRequest::Read(std::string_view head) {
    const std::vector<std::string> words = Split(head.substr(0, head.find("\r\n")), ' ');
    if (words.size() != 3 || words[0] != "GET" || !words[1].starts_with('/') || !words[2].starts_with("HTTP/1.")) {
        return std::nullopt;
    }
    const std::string& target = words[1];
    const std::size_t mark = target.find('?');
    const FormFields query = DecodeForm(mark == target.npos ? "" : target.substr(mark + 1));
    const auto value = [&](std::string_view name) {
        // Where a name is repeated, the first one counts.
        const auto found = std::ranges::find(query, name, &FormFields::value_type::first);
        return found == query.end() ? "" : found->second;
    };
    const std::string error = value("error");
    // "/cb?code=a" gives the path "/cb". Without a "?" the mark is npos, and the whole target is
    // the path.
    return RedirectRequest{target.substr(0, mark), Secret(value("code")), value("state"),
                           IsPlainWord(error) ? error : ""};
}

}  // namespace backend
