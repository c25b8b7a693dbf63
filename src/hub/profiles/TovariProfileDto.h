#pragma once

#include <optional>
#include <string>
#include <vector>

#include "profiles/model/Profile.h"

// A child as the family service writes and reads it.
namespace hub {

struct TovariAvatar {
    std::string emoteId;
    ENGINE_FIELDS(emoteId)
};

// A member without a value isn't sent, and then stays as the service has it.
struct TovariProfileDto {
    // What goes to the service when a child has changed.
    static TovariProfileDto Of(profiles::IProfile& profile);

    // Without an id it is a FormatError: the child would pass for the nameless player.
    profiles::ProfilePtr ToProfile() const;

    std::optional<std::string> id;
    std::string nickname;
    // Year, month from 0, and day from 1.
    std::optional<std::vector<int>> birthday;
    std::optional<TovariAvatar> avatar;
    ENGINE_FIELDS(id, nickname, birthday, avatar)
};

struct ProfileList {
    std::optional<std::vector<TovariProfileDto>> profiles;
    ENGINE_FIELDS(profiles)
};

}  // namespace hub
