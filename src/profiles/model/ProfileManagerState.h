#pragma once

#include <memory>
#include <string>
#include <vector>

#include "profiles/model/Profile.h"

template <>
struct engine::FieldKind<std::shared_ptr<profiles::Profile>> {
    static void Read(const FieldReader& in, std::shared_ptr<profiles::Profile>& profile) {
        profile = std::make_shared<profiles::Profile>();
        FieldKind<profiles::Profile>::Read(in, *profile);
    }

    static void Write(FieldWriter& out, const std::shared_ptr<profiles::Profile>& profile) {
        if (profile) FieldKind<profiles::Profile>::Write(out, *profile);
    }
};

namespace profiles {

// The list of profiles as it is stored, and as its observers see it.
struct ProfileManagerState : framework::StoredRecord<ProfileManagerState> {
    std::vector<std::shared_ptr<Profile>> profiles;
    // An id, which the list may no longer hold. Empty for none.
    std::string current;
    // Always 0: the host says how many profiles there may be.
    int capacity = 0;
    ENGINE_FIELDS(profiles, current, capacity)
};

using ProfileManagerStatePtr = std::shared_ptr<ProfileManagerState>;

}  // namespace profiles
