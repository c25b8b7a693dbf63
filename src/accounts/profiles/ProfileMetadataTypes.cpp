// The records that the school keeps in a profile, as they are stored.
#include <algorithm>

#include "accounts/profiles/ProfileGroupMetadata.h"
#include "accounts/profiles/ProfileSettings.h"

namespace accounts {
namespace {

constexpr char kNamespace[] = "Corvane.AccountServices.Profiles";
// The stored names are written out as text, so renaming a C++ type doesn't change them.
const framework::StoredType<ProfileSettings> settingsType{"ProfileSettings", kNamespace};
const framework::StoredType<ProfileGroupMetadata> groupsType{"ProfileGroupMetadata", kNamespace};

// The name has to match an entry exactly, letter case included. The neutral cultures are only
// asked for when no specific one matches.
bool IsKnown(const std::string& cultureName) {
    const auto lists = [&](const std::vector<std::string>& names) {
        return std::ranges::count(names, cultureName) > 0;
    };
    return lists(framework::CultureInfoUtils::AvailableSpecificCultureNames()) ||
           lists(framework::CultureInfoUtils::AvailableNeutralCultureNames());
}

}  // namespace

// The name is checked when the culture is read, so callers must be ready for an ArgumentError if a
// profile holds a name from neither list.
framework::CultureInfo ProfileSettings::Culture() const {
    if (!IsKnown(cultureName)) throw engine::ArgumentError("There is no culture '" + cultureName + "'");
    return {cultureName};
}

// The pointer cast gives null for metadata of another type, which then counts as unequal instead
// of raising an error.
bool ProfileSettings::Equals(const profiles::IProfileMetadata& other) const {
    const auto* const settings = dynamic_cast<const ProfileSettings*>(&other);
    return settings && *this == *settings;
}

bool ProfileGroupMetadata::Equals(const profiles::IProfileMetadata& other) const {
    const auto* const metadata = dynamic_cast<const ProfileGroupMetadata*>(&other);
    return metadata && *this == *metadata;
}

}  // namespace accounts
