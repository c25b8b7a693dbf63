#pragma once

#include <vector>

#include "backend/users/IGroupService.h"
#include "profiles/model/ProfileMetadata.h"

namespace accounts {

// The classes of a child, in the order in which they were added. They stay on this device: each device asks the
// user backend itself.
struct ProfileGroupMetadata : framework::StoredRecord<ProfileGroupMetadata>, profiles::IProfileMetadata {
    std::vector<backend::GroupInfo> groups;
    ENGINE_FIELDS(groups)

    bool operator==(const ProfileGroupMetadata& other) const { return groups == other.groups; }
    bool Equals(const profiles::IProfileMetadata& other) const override;
};

}  // namespace accounts
