#pragma once

#include <string>
#include <vector>

#include "profiles/model/ProfileMetadata.h"

namespace hub {

// What a family's profile keeps beside its name. It is stored with the profile, and lives at the family service.
struct TovariProfileMetadata : framework::StoredRecord<TovariProfileMetadata>, profiles::IProfileMetadata {
    // Of the child's picture.
    std::string emoteId;
    // Year, month from 0, and day from 1; or nothing.
    std::vector<int> birthday;
    ENGINE_FIELDS(emoteId, birthday)
};

}  // namespace hub
