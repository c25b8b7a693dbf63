#pragma once

#include <string>
#include <vector>

#include "profiles/model/Profile.h"

// A child's picture and birthday. Whoever sets one has told the profile's synchronisers, and nobody else: a user's
// edit goes through `ChangeChild`. Reading adds an empty record to a profile that has none.
namespace hub {

std::string GetEmoteId(profiles::IProfile& profile);
void SetAvatar(profiles::IProfile& profile, std::string emoteId);
// Year, month from 0, and day from 1; or nothing.
std::vector<int> GetBirthday(profiles::IProfile& profile);
void SetBirthday(profiles::IProfile& profile, std::vector<int> birthday);

// In years of 365 days; 0 when the birthday isn't known.
int GetAge(profiles::IProfile& profile);
// The child becomes that old today.
void SetAge(profiles::IProfile& profile, int years);

}  // namespace hub
