#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Record.h"
#include "hub/core/User.h"

// The accounts that the maker's apps on one device share, so that who has logged in in one needs no password in the
// next. The other apps read and write the same text: its names, their order and "is_stub_user" stay.
namespace hub {

struct AuthorizationToken;
class Session;

// What another app needs to log in without the user.
struct SharedLoginOauthData {
    // Without the two secrets.
    std::string ToString() const;

    // In milliseconds since 1970, UTC. 0 or less is never.
    std::int64_t expires = 0;
    engine::Secret id_token;
    engine::Secret device_secret;
    ENGINE_FIELDS(expires, id_token, device_secret)
};

struct SharedLoginUser {
    bool IsStubUser() const { return username.starts_with("stub_user_"); }
    std::string ToString() const;

    std::string username;
    std::string uuid;
    std::string name;
    std::optional<UserAvatar> avatar;
    std::optional<SharedLoginOauthData> oauth;
    // The name of a BackendEnvironment.
    std::string environment;
    ENGINE_FIELDS(username, uuid, name, avatar, oauth, environment)
};

struct SharedLoginUsersList {
    // Passes over what it can't read in an entry. A text that is no JSON is a FormatError; one that is no list,
    // another.
    static SharedLoginUsersList FromJson(const std::string& text);
    // As the other apps expect it.
    std::string ToJson(engine::Secrets secrets) const;

    std::size_t Count() const { return users.size() + stubUsers.size(); }

    std::vector<SharedLoginUser> users;
    // The anonymous ones.
    std::vector<SharedLoginUser> stubUsers;
    ENGINE_FIELDS(users, stubUsers)
};

namespace SharedLoginUserExtensions {

// An empty name is every environment.
SharedLoginUsersList FilterByEnvironment(const SharedLoginUsersList& list, std::string_view backendEnvironment);
SharedLoginUsersList GetValidUsersOnly(const SharedLoginUsersList& list);
// Whether it is complete and has not expired.
bool IsValid(const SharedLoginUser& user);

}  // namespace SharedLoginUserExtensions

namespace GetSharedLoginUserExtension {

SharedLoginUser GetSharedLoginUserFromUserData(const UserData& userData, const AuthorizationToken& authorizationToken,
                                               engine::Secret idToken, engine::Secret deviceSecret,
                                               std::string_view environment);
SharedLoginUser GetSharedLoginUserFromCurrentSession(const Session& session, std::string_view environment);

}  // namespace GetSharedLoginUserExtension

}  // namespace hub
