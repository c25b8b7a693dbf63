/*
 * Finds avatar pictures by index or by name and draws them. Load takes the deployment's list and
 * drops the paths without a picture, and the lookups then work on what is left. Names are compared
 * with the last part of each path, so a search loads no textures. ShowAvatar chooses between
 * portrait and standing figure, with a default for a child without an avatar.
 */
#include "accounts/profiles/ProfileAvatarBundle.h"

#include "engine/canvas/Picture.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/graphics/Texture.h"
#include "framework/settings/SettingsAsset.h"

namespace accounts {

using namespace engine;

namespace {

const framework::SettingsAsset<ProfileAvatarBundle> avatarBundle{"ProfileAvatarBundle"};

// As Texture::Name answers it, without a look at the disk.
std::string_view NameOf(std::string_view path) {
    // "Avatars/fox" gives "fox". A path without a slash stays whole, as npos + 1 is 0.
    return path.substr(path.rfind('/') + 1);
}

}  // namespace

ProfileAvatarBundle ProfileAvatarBundle::Load() {
    ProfileAvatarBundle bundle = avatarBundle.Load();
    std::vector<std::string>& avatars = bundle.avatarSprites;
    const std::vector<std::string> shipped = ShippedAvatars();
    // The shipped list is taken as it is, which spares loading every picture just to check it.
    if (avatars == shipped) return bundle;
    // Removal moves the later avatars up, so an index holds only for this bundle; the name is what
    // lasts.
    std::erase_if(avatars, [](const std::string& path) { return Texture::Load(path) == nullptr; });
    if (avatars.empty()) {
        Log::Warning("ProfileAvatarBundle.avatarSprites names no picture that there is. The shipped ones stay");
        avatars = shipped;
    }
    return bundle;
}

std::vector<std::string> ProfileAvatarBundle::ShippedAvatars() {
    // The first entry is also AvatarDefault, and what GetAvatarIndex answers for an unknown name.
    // Upper and lower case count: "Crab" is found, "crab" is not.
    return {"Avatars/chicken",   "Avatars/pumpkin",    "Avatars/sheep",  "Avatars/reindeer", "Avatars/Crab",
            "Avatars/moose",     "Avatars/robot",      "Avatars/panda",  "Avatars/pizza",    "Avatars/turkey",
            "Avatars/astronaut", "Avatars/fox",        "Avatars/owl",    "Avatars/frog",     "Avatars/cat",
            "Avatars/lion",      "Avatars/penguin",    "Avatars/rabbit", "Avatars/octopus",  "Avatars/elephant",
            "Avatars/bee",       "Avatars/strawberry", "Avatars/dragon"};
}

std::vector<ProfileAvatarBundle::Avatar> ProfileAvatarBundle::Avatars() const {
    std::vector<Avatar> avatars;
    for (const std::string& path : avatarSprites) avatars.push_back(Texture::Load(path));
    return avatars;
}

ProfileAvatarBundle::Avatar ProfileAvatarBundle::GetAvatarAt(int index) const {
    if (index < 0 || index >= static_cast<int>(avatarSprites.size())) {
        throw ArgumentError(fmt::format("There is no avatar {} among {}", index, avatarSprites.size()));
    }
    return Texture::Load(avatarSprites[index]);
}

ProfileAvatarBundle::Avatar ProfileAvatarBundle::GetRandomAvatar() const {
    return GetAvatarAt(Random::Range(0, static_cast<int>(avatarSprites.size())));
}

int ProfileAvatarBundle::GetAvatarIndex(Avatar picture) const {
    // No picture gives 0, the same answer as for the first avatar.
    return picture ? GetAvatarIndex(picture->Name()) : 0;
}

int ProfileAvatarBundle::GetAvatarIndex(std::string_view name) const {
    const auto found = std::ranges::find(avatarSprites, name, NameOf);
    // 0 can mean the first avatar or no match. GetAvatar tells the two apart, as it returns null
    // for an unknown name.
    return found == avatarSprites.end() ? 0 : static_cast<int>(found - avatarSprites.begin());
}

ProfileAvatarBundle::Avatar ProfileAvatarBundle::GetAvatar(std::string_view name) const {
    const auto found = std::ranges::find(avatarSprites, name, NameOf);
    return found == avatarSprites.end() ? nullptr : Texture::Load(*found);
}

void ShowAvatar(Picture& picture, ProfileAvatarBundle::Avatar avatar, AvatarForm form) {
    if (form == AvatarForm::Figure) {
        // The figure goes by the avatar's name: "fox" leads to "Avatars/Figures/fox", and no
        // avatar to "Avatars/Figures/default". TryLoad is used because a missing figure is an
        // expected case here, in which the portrait takes its place.
        const Texture* const figure =
            Texture::TryLoad(fmt::format("Avatars/Figures/{}", avatar ? avatar->Name() : "default"));
        // An avatar of a deployment's own may have no figure.
        return picture.SetTexture(figure ? figure : avatar);
    }
    picture.SetTexture(avatar ? avatar : Texture::Load("Avatars/default"));
}

}  // namespace accounts
