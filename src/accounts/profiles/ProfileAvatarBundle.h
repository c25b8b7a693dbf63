#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Record.h"

namespace engine {
class Picture;
class Texture;
}  // namespace engine

namespace accounts {

// The pictures that a profile can choose from. A profile stores the name of its picture, so none is ever renamed.
// Left alone it holds the ones that the game ships.
class ProfileAvatarBundle {
public:
    using Avatar = const engine::Texture*;

    // What the deployment says under "ProfileAvatarBundle", without what is missing. If nothing is left, the shipped.
    static ProfileAvatarBundle Load();

    // Resource paths, in the order in which a player leafs through them.
    std::vector<std::string> avatarSprites = ShippedAvatars();
    ENGINE_FIELDS(avatarSprites)

    int Count() const { return static_cast<int>(avatarSprites.size()); }
    std::vector<Avatar> Avatars() const;
    // An empty bundle and an index that it lacks are ArgumentErrors.
    Avatar AvatarDefault() const { return GetAvatarAt(0); }
    Avatar GetAvatarAt(int index) const;
    Avatar GetRandomAvatar() const;
    // 0 when it is not among them.
    int GetAvatarIndex(Avatar picture) const;
    int GetAvatarIndex(std::string_view name) const;
    // None when no picture has that name.
    Avatar GetAvatar(std::string_view name) const;

private:
    static std::vector<std::string> ShippedAvatars();
};

// Every avatar is drawn twice: as a round portrait, and standing.
enum class AvatarForm { Portrait, Figure };

// None shows the child without a face that stands in for everybody who has not chosen yet.
void ShowAvatar(engine::Picture& picture, ProfileAvatarBundle::Avatar avatar, AvatarForm form);

}  // namespace accounts
