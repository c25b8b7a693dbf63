/*
 * Reads and writes the records attached to a profile: ProfileSettings for language, avatar and
 * version, ProfileGroupMetadata for the classes. Both are fetched with GetOrCreate, which is why
 * even the plain getters and IsOnline take a profile that is not const. ToViewData gathers the
 * values for the views and turns the stored avatar name into a picture of the bundle.
 */
#include "accounts/profiles/ProfileExtensions.h"

#include <algorithm>

#include "accounts/profiles/ProfileAvatarBundle.h"
#include "accounts/profiles/ProfileGroupMetadata.h"
#include "accounts/profiles/ProfileSettings.h"
#include "framework/localization/LegacyLocalizationManager.h"

namespace accounts {

using backend::GroupInfo;
using profiles::IProfile;

bool ContainsProfile(const profiles::IProfileManager& profileManager, std::string_view id) {
    return profileManager.Get(id) != nullptr;
}

std::string GetCultureName(IProfile& profile) {
    return profile.GetOrCreate<ProfileSettings>()->cultureName;
}

void SetCultureName(IProfile& profile, std::string name) {
    profile.GetOrCreate<ProfileSettings>()->cultureName = std::move(name);
}

framework::CultureInfo GetCulture(IProfile& profile) {
    return profile.GetOrCreate<ProfileSettings>()->Culture();
}

void SetCulture(IProfile& profile, const framework::CultureInfo& culture) {
    profile.GetOrCreate<ProfileSettings>()->SetCulture(culture);
}

// Hands out a copy of the name, so a change has to go through SetAvatar.
std::string GetAvatar(IProfile& profile) {
    return profile.GetOrCreate<ProfileSettings>()->avatar;
}

void SetAvatar(IProfile& profile, std::string name) {
    profile.GetOrCreate<ProfileSettings>()->avatar = std::move(name);
}

std::string GetVersion(IProfile& profile) {
    return profile.GetOrCreate<ProfileSettings>()->version;
}

std::vector<GroupInfo>& GetGroups(IProfile& profile) {
    return profile.GetOrCreate<ProfileGroupMetadata>()->groups;
}

void SetGroups(IProfile& profile, std::vector<GroupInfo> groups) {
    // Assigns through the reference and so replaces the whole list. Iterators and references to
    // its former elements are no longer valid.
    GetGroups(profile) = std::move(groups);
}

void AddGroup(IProfile& profile, GroupInfo group) {
    // Does not look for the same class in the list: adding it twice keeps it twice.
    GetGroups(profile).push_back(std::move(group));
}

void AddLocalGroup(IProfile& profile) {
    // The label is looked up once and stored as text, so it is not looked up again when the class
    // is shown.
    AddGroup(profile, {.id = std::string(kLocalGroupId),
                       .name = framework::LegacyLocalizationManager::Get("Corvane.Profiles.LocalClassLabel")});
}

bool IsOnline(IProfile& profile) {
    return std::ranges::none_of(GetGroups(profile), [](const GroupInfo& group) { return group.id == kLocalGroupId; });
}

std::vector<ProfileViewData::Group> GetGroupViewDatas(IProfile& profile) {
    const std::vector<GroupInfo>& groups = GetGroups(profile);
    // The braces hold a pair of iterators, not two elements: the vector builds one Group from each
    // GroupInfo, in the same order.
    return {groups.begin(), groups.end()};
}

ProfileViewData ToViewData(IProfile& profile, const ProfileAvatarBundle& avatarBundle, bool interactable) {
    return {.id = profile.Id(),
            .name = profile.Nickname(),
            .avatar = avatarBundle.GetAvatar(GetAvatar(profile)),
            .interactable = interactable,
            .groups = GetGroupViewDatas(profile)};
}

}  // namespace accounts
