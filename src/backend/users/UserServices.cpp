#include "backend/users/UserServices.h"

#include <fmt/core.h>

namespace backend {

using namespace engine;

namespace {

std::string ObjectWith(std::string_view name, const std::string& value) {
    return fmt::format(R"({{ "{}": {} }})", name, ToJsonText(value));
}

// Any JSON object reads as a user, a gateway's {"error": ...} too, and would be logged in without an id.
template <class User>
std::shared_ptr<User> Identified(User user) {
    if (user.Id().empty()) throw FormatError("The backend's answer names no user");
    return std::make_shared<User>(std::move(user));
}

}  // namespace

Task<TeacherPtr> UserTeacherService::GetUserInfo(CancellationToken token) {
    const std::string answer = co_await Call("GET", {"users", "me"}, token);
    co_return Identified(Deserialize<UserTeacherInfo>(answer));
}

Task<StudentPtr> UserStudentService::UpdateStudent(UserStudentInfo student, CancellationToken token) {
    const std::string answer = co_await Call("PUT", {"profiles", student.Id()}, token, ToJsonText(student));
    co_return std::make_shared<UserStudentInfo>(Deserialize<UserStudentInfo>(answer));
}

Task<StudentPtr> UserStudentService::GetStudent(std::string id, CancellationToken token) {
    const std::string answer = co_await Call("GET", {"profiles", id}, token);
    co_return Identified(Deserialize<UserStudentInfo>(answer));
}

Task<StudentPtr> UserStudentService::GetUserInfo(CancellationToken token) {
    return GetStudent("me", token);
}

Task<GroupInfo> GroupService::GetGroupInfo(std::string groupId, CancellationToken token) {
    co_return Deserialize<GroupInfo>(co_await Call("GET", {"groups", groupId}, token));
}

Task<std::vector<GroupInfo>> GroupService::GetGroupsInfo(CancellationToken token) {
    co_return Deserialize<std::vector<GroupInfo>>(co_await Call("GET", {"groups"}, token));
}

Task<GroupInfo> GroupService::JoinGroup(std::string groupCode, CancellationToken token) {
    const std::string body = ObjectWith("group_code", groupCode);
    co_return Deserialize<GroupInfo>(co_await Call("POST", {"groups", "join"}, token, body));
}

Task<GroupInfo> GroupService::AddStudentToGroup(std::string profileId, std::string groupId, CancellationToken token) {
    const std::string body = ObjectWith("profile_id", profileId);
    co_return Deserialize<GroupInfo>(co_await Call("POST", {"groups", groupId, "profiles"}, token, body));
}

Task<Secret> ExternalAuthorizationProviderService::GetAuthorizationToken(std::string profileId,
                                                                         CancellationToken token) {
    co_return Secret(co_await Call("GET", {"profiles", profileId, "token"}, token));
}

}  // namespace backend
