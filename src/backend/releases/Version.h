#pragma once

#include <compare>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace backend {

// Two to four numbers, such as "1.4.0". A missing number is less than any other, so 1.2 comes before 1.2.0.
class Version {
public:
    Version() = default;

    static std::optional<Version> TryParse(std::string_view text);
    // Throws a FormatError.
    static Version Parse(std::string_view text);
    // That of this build.
    static Version Running();

    std::string ToString() const;
    auto operator<=>(const Version&) const = default;

private:
    std::vector<int> m_Numbers{0, 0};
};

}  // namespace backend
