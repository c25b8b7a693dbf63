/*
 * Looks up the player's profile in the container, and answers null if there is none or it has no
 * avatar.
 */
#include "shell/hosts/AvatarOfPlayer.h"

#include "accounts/profiles/ProfileViewData.h"
#include "engine/container/Container.h"

namespace shell {

const engine::Texture* AvatarOfPlayer(engine::Container& services) {
    const auto* const player = services.TryResolve<accounts::ProfileViewData>();
    return player ? player->avatar : nullptr;
}

}  // namespace shell
