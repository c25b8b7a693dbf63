#pragma once

#include <string>

#include "framework/localization/CultureInfo.h"
#include "profiles/model/ProfileMetadata.h"

namespace accounts {

// The language and the picture that a child has chosen. They follow the child to other devices.
// Left alone both are empty.
struct ProfileSettings : framework::StoredRecord<ProfileSettings>, profiles::IProfileCloudMetadata {
    std::string cultureName;
    // The name of a picture in the ProfileAvatarBundle.
    std::string avatar;
    // Nobody sets it; it is kept for those who once did.
    std::string version;
    ENGINE_FIELDS(cultureName, avatar, version)

    // An empty or unknown name is an ArgumentError.
    framework::CultureInfo Culture() const;
    void SetCulture(const framework::CultureInfo& culture) { cultureName = culture.name; }

    // The version doesn't count.
    bool operator==(const ProfileSettings& other) const {
        return cultureName == other.cultureName && avatar == other.avatar;
    }
    bool Equals(const profiles::IProfileMetadata& other) const override;
};

}  // namespace accounts
