/*
 * Joins an avatar's fields into one labelled text, with a line break between them.
 */
#include "hub/core/User.h"

namespace hub {

std::string UserAvatar::ToString() const {
    return fmt::format(
        "UserAvatar  type:{} \n id:{} \n bitmojiAvatarId:{} \n url:{} \n contentType:{} \n width:{} \n height:{}", type,
        id, bitmojiAvatarId, url, contentType, width, height);
}

}  // namespace hub
