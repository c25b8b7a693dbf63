/*
 * Sorts the locale names of the machine into neutral and specific ones by the shape of the name
 * alone, and turns names into English display names. Every call asks for the list anew.
 */
#include "framework/localization/CultureInfo.h"

#include <algorithm>

#include "engine/core/Strings.h"
#include "engine/core/Unicode.h"

namespace framework {

using namespace engine;

std::string CultureInfo::DisplayName() const {
    return Unicode::EnglishName(name);
}

bool CultureInfo::IsNeutral() const {
    // Four letters name a script, as in "sr-Latn".
    const std::vector<std::string> parts = Split(name, '-');
    // The language in front is skipped, and an empty rest counts as neutral. So "fr" and "sr-Latn"
    // are neutral, while "fr-CA" and "sr-Latn-RS" are not, because "CA" and "RS" have two letters.
    return std::all_of(parts.begin() + 1, parts.end(), [](const std::string& part) { return part.size() == 4; });
}

std::vector<std::string> CultureInfoUtils::AvailableSpecificCultureNames() {
    std::vector<std::string> names = Unicode::Locales();
    std::erase_if(names, [](const std::string& name) { return CultureInfo{name}.IsNeutral(); });
    return names;
}

std::vector<std::string> CultureInfoUtils::AvailableSpecificCultureDisplayNames() {
    std::vector<std::string> names = AvailableSpecificCultureNames();
    // Names are replaced in place, so they keep the order of the culture names.
    for (std::string& name : names) name = CultureInfo{name}.DisplayName();
    return names;
}

std::vector<std::string> CultureInfoUtils::AvailableNeutralCultureNames() {
    std::vector<std::string> names = Unicode::Locales();
    std::erase_if(names, [](const std::string& name) { return !CultureInfo{name}.IsNeutral(); });
    return names;
}

}  // namespace framework
