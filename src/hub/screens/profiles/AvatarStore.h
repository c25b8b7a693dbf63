#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/Texture.h"
#include "engine/scene/Component.h"

namespace hub {

// A picture that a child can have. Profiles keep the id, so it stays as it is.
struct AvatarContentBundle {
    const std::string& Key() const { return emojiId; }
    const engine::Texture* AvatarSprite() const { return avatarSprite; }

    std::string emojiId;
    const engine::Texture* avatarSprite = nullptr;
};

// All pictures that a child can have, in the order in which every screen offers them. It never changes.
class AvatarStore : public engine::Component {
public:
    // Those that we ship.
    AvatarStore();
    AvatarStore(std::vector<AvatarContentBundle> avatars, AvatarContentBundle forNobody)
        : bundles(std::move(avatars)), defaultBundle(std::move(forNobody)) {}

    const std::vector<AvatarContentBundle>& Avatars() const { return bundles; }
    // A face without features for an id that it doesn't know.
    const engine::Texture* GetSprite(std::string_view emojiId) const;

private:
    std::vector<AvatarContentBundle> bundles;
    AvatarContentBundle defaultBundle;
};

}  // namespace hub
