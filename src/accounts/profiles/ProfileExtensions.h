#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "accounts/profiles/ProfileViewData.h"
#include "backend/users/IGroupService.h"
#include "framework/localization/CultureInfo.h"
#include "profiles/model/IProfileManager.h"

// What the school keeps of a profile beyond its name: language, picture and classes.
// Reading a value adds its empty record to a profile that has none. Nothing here saves: whoever changes a profile
// reports that, as a rule with `SynchronizedUpdate` or `SynchronizedChange`.
namespace accounts {

class ProfileAvatarBundle;

// The class of a profile that was made on this device. One such class is enough to keep the profile offline.
inline constexpr std::string_view kLocalGroupId = "local";

bool ContainsProfile(const profiles::IProfileManager& profileManager, std::string_view id);

std::string GetCultureName(profiles::IProfile& profile);
void SetCultureName(profiles::IProfile& profile, std::string name);
// An empty or unknown name is an ArgumentError.
framework::CultureInfo GetCulture(profiles::IProfile& profile);
void SetCulture(profiles::IProfile& profile, const framework::CultureInfo& culture);
// The name of a picture in the ProfileAvatarBundle. It may be empty, or one that the bundle lacks.
std::string GetAvatar(profiles::IProfile& profile);
void SetAvatar(profiles::IProfile& profile, std::string name);
std::string GetVersion(profiles::IProfile& profile);

// The profile's own list, not a copy.
std::vector<backend::GroupInfo>& GetGroups(profiles::IProfile& profile);
void SetGroups(profiles::IProfile& profile, std::vector<backend::GroupInfo> groups);
void AddGroup(profiles::IProfile& profile, backend::GroupInfo group);
void AddLocalGroup(profiles::IProfile& profile);
// Also true without any class.
bool IsOnline(profiles::IProfile& profile);

std::vector<ProfileViewData::Group> GetGroupViewDatas(profiles::IProfile& profile);
// Not selected. It has no picture when the bundle lacks the profile's.
ProfileViewData ToViewData(profiles::IProfile& profile, const ProfileAvatarBundle& avatarBundle,
                           bool interactable = true);

}  // namespace accounts
