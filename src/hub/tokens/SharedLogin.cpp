#include "hub/tokens/SharedLogin.h"

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "hub/core/DateTimeExtensions.h"
#include "hub/core/Session.h"

namespace hub {
namespace {

using namespace engine;
using Users = std::vector<SharedLoginUser>;

// Another app may have written a member otherwise than we would. It then keeps its default, and costs no other.
template <class T>
void ReadMember(const Json& object, const char* name, T& member) {
    const auto found = object.find(name);
    if (found == object.end()) return;
    try {
        ReadJson(*found, member);
    } catch (const FormatError& error) {
        Log::Warning(fmt::format("A shared account has an odd \"{}\": {}", name, error.what()));
        member = {};
    }
}

SharedLoginUser ReadUser(const Json& object) {
    SharedLoginUser user;
    ReadMember(object, "username", user.username);
    ReadMember(object, "uuid", user.uuid);
    ReadMember(object, "name", user.name);
    ReadMember(object, "avatar", user.avatar);
    ReadMember(object, "environment", user.environment);
    if (const auto found = object.find("oauth"); found != object.end() && found->is_object()) {
        user.oauth.emplace();
        ReadMember(*found, "expires", user.oauth->expires);
        ReadMember(*found, "id_token", user.oauth->id_token);
        ReadMember(*found, "device_secret", user.oauth->device_secret);
    }
    return user;
}

Users ReadUsers(const Json& list, const char* name) {
    Users users;
    const auto found = list.find(name);
    if (found == list.end() || !found->is_array()) return users;
    for (const Json& user : *found) {
        if (user.is_object()) users.push_back(ReadUser(user));
    }
    return users;
}

bool IsBlank(std::string_view text) {
    return Trim(text).empty();
}

SharedLoginUsersList KeepIf(SharedLoginUsersList list, const auto& wanted) {
    for (Users* users : {&list.users, &list.stubUsers}) std::erase_if(*users, std::not_fn(wanted));
    return list;
}

}  // namespace

std::string SharedLoginOauthData::ToString() const {
    return fmt::format("SharedLoginOauthData  expires:{}", expires);
}

std::string SharedLoginUser::ToString() const {
    return fmt::format("SharedLoginUser  username:{} \n uuid:{} \n name:{} \n avatar:{} \n oauth:{}", username, uuid,
                       name, avatar ? avatar->ToString() : "", oauth ? oauth->ToString() : "");
}

SharedLoginUsersList SharedLoginUsersList::FromJson(const std::string& text) {
    const Json list = ParseJson(text);
    if (!list.is_object()) throw InvalidCastError("The shared accounts are no list");
    return {ReadUsers(list, "users"), ReadUsers(list, "stubUsers")};
}

std::string SharedLoginUsersList::ToJson(Secrets secrets) const {
    Json list = WriteJson(*this, {.secrets = secrets});
    for (const char* name : {"users", "stubUsers"}) {
        for (Json& user : list[name]) {
            const bool isStubUser = user["username"].get_ref<const std::string&>().starts_with("stub_user_");
            user["is_stub_user"] = isStubUser ? "True" : "False";
        }
    }
    return engine::ToJsonText(list);
}

SharedLoginUsersList SharedLoginUserExtensions::FilterByEnvironment(const SharedLoginUsersList& list,
                                                                    std::string_view backendEnvironment) {
    return KeepIf(list, [&](const SharedLoginUser& user) {
        return backendEnvironment.empty() || user.environment == backendEnvironment;
    });
}

SharedLoginUsersList SharedLoginUserExtensions::GetValidUsersOnly(const SharedLoginUsersList& list) {
    return KeepIf(list, IsValid);
}

bool SharedLoginUserExtensions::IsValid(const SharedLoginUser& user) {
    if (IsBlank(user.uuid) || IsBlank(user.username) || !user.oauth) return false;
    if (IsBlank(user.oauth->id_token.Reveal()) || IsBlank(user.oauth->device_secret.Reveal())) return false;
    const std::int64_t expires = user.oauth->expires;
    if (expires <= 0 || expires >= DateTimeExtensions::ToUnixTimestampMilliseconds(profiles::DateTime::UtcNow())) {
        return true;
    }
    Log::Info(fmt::format("Skipping shared account {} with expiration: date = {}, timestamp = {}", user.username,
                          DateTimeExtensions::UnixTimeStampToDateTime(expires).ToInvariantString(), expires));
    return false;
}

SharedLoginUser GetSharedLoginUserExtension::GetSharedLoginUserFromUserData(
    const UserData& userData, const AuthorizationToken& authorizationToken, Secret idToken, Secret deviceSecret,
    std::string_view environment) {
    const User& user = userData.user.value();
    return {.username = user.username,
            .uuid = user.uuid,
            .name = user.name,
            .avatar = user.avatar,
            .oauth = SharedLoginOauthData{.expires = DateTimeExtensions::ToUnixTimestampMilliseconds(
                                              authorizationToken.ExpiresAt()),
                                          .id_token = std::move(idToken),
                                          .device_secret = std::move(deviceSecret)},
            .environment = std::string(environment)};
}

SharedLoginUser GetSharedLoginUserExtension::GetSharedLoginUserFromCurrentSession(const Session& session,
                                                                                  std::string_view environment) {
    return GetSharedLoginUserFromUserData(session.Data.userData.value(), session.AuthorizationToken().value(),
                                          session.IdToken(), session.DeviceSecret(), environment);
}

}  // namespace hub
