#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// The names and values of a query or a form, in their order and not escaped.
using FormFields = std::vector<std::pair<std::string, std::string>>;

// An absolute address, taken apart. Path and query stay escaped as they were.
struct Url {
    std::string scheme;  // In lower case, as is the host.
    std::string host;
    std::string port;  // Empty where the address names none.
    std::string path;
    std::string query;

    static std::optional<Url> Parse(std::string_view text);

    // Fit for a log: a query may hold a signature.
    std::string WithoutQuery() const;
};

// Where a link leads that stands on the page at `base`; empty when that is no address.
std::string ResolveUrl(const std::string& base, const std::string& link);

// Everything but letters, digits and "-._~" becomes %XX.
std::string EscapeUrl(std::string_view text);
// The same for each piece between slashes.
std::string EscapeUrlPath(std::string_view path);
std::string UnescapeUrl(std::string_view text);

// "a=1&b=2", for a query or the body of a form.
std::string EncodeForm(const FormFields& fields);
FormFields DecodeForm(std::string_view text);

}  // namespace engine
