/*
 * Loads the pictures in a fixed order and finds one by its id, with a default picture for the
 * rest.
 */
#include "hub/screens/profiles/AvatarStore.h"

#include <algorithm>

namespace hub {

using namespace engine;

AvatarStore::AvatarStore() : defaultBundle{"", Texture::Load("Avatars/default")} {
    for (const char* id : {"astronaut", "chicken", "pumpkin", "sheep", "reindeer", "Crab", "moose", "robot", "panda",
                           "pizza", "turkey"}) {
        bundles.push_back({id, Texture::Load(std::string("Avatars/") + id)});
    }
}

// Ids match by exact case: "Crab" is found, "crab" gets the default. So does an entry whose
// texture is null.
const Texture* AvatarStore::GetSprite(std::string_view emojiId) const {
    const auto found = std::ranges::find(bundles, emojiId, &AvatarContentBundle::emojiId);
    const bool hasPicture = found != bundles.end() && found->avatarSprite;
    return hasPicture ? found->avatarSprite : defaultBundle.avatarSprite;
}

}  // namespace hub
