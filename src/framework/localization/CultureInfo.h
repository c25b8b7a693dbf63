#pragma once

#include <string>
#include <vector>

namespace framework {

// A language, or a language of a region, known by a name such as "fr" or "fr-CA".
struct CultureInfo {
    std::string name;

    // "French (Canada)".
    std::string DisplayName() const;
    // A language without a region.
    bool IsNeutral() const;
};

// The cultures that this machine knows, sorted by name.
namespace CultureInfoUtils {

std::vector<std::string> AvailableSpecificCultureNames();
std::vector<std::string> AvailableSpecificCultureDisplayNames();
std::vector<std::string> AvailableNeutralCultureNames();

}  // namespace CultureInfoUtils

}  // namespace framework
