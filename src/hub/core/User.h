#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/Record.h"

namespace hub {

// The picture of an account.
struct UserAvatar {
    std::string ToString() const;

    std::string type;
    std::string id;
    std::string bitmojiAvatarId;
    std::string url;
    std::string contentType;
    int width = 0;
    int height = 0;
    ENGINE_FIELDS(type, id, bitmojiAvatarId, url, contentType, width, height)
};

// A family's account, as the family service tells of it.
struct User {
    // An anonymous account, which the hub has made by itself.
    bool IsStub() const { return username.starts_with("stub_user_"); }

    std::string uuid;
    std::string name;
    std::string username;
    std::string countryCode;
    std::string primaryUsage;
    std::string email;
    UserAvatar avatar;
    ENGINE_FIELDS(uuid, name, username, countryCode, primaryUsage, email, avatar)
};

struct UserData {
    std::optional<User> user;
    ENGINE_FIELDS(user)
};

struct AuthenticateData {
    engine::Secret access_token;
    std::int64_t expires = 0;
    std::optional<User> user;
    ENGINE_FIELDS(access_token, expires, user)
};

}  // namespace hub
