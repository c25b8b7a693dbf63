#include "backend/users/UserInfo.h"

#include <fmt/core.h>

#include "engine/core/Json.h"
#include "engine/core/Strings.h"

namespace backend {

using namespace engine;

namespace {

const framework::StoredType<UserStudentInfo> storedStudent{"UserStudentInfo", "OZRA.Backend.UserBackend"};
const framework::StoredType<UserTeacherInfo> storedTeacher{"UserTeacherInfo", "OZRA.Backend.UserBackend"};

template <class User>
User ReadUser(const Json& data) {
    User user;
    ReadJson(data, user);
    return user;
}

}  // namespace

bool UserInfoBase::Equals(const UserInfoBase& other) const {
    return typeid(*this) == typeid(other) && ToJson() == other.ToJson();
}

Json UserStudentInfo::ToJson() const {
    return WriteJson(*this);
}

UserStudentInfo UserStudentInfo::FromJson(const Json& data) {
    return ReadUser<UserStudentInfo>(data);
}

void UserTeacherInfo::SetUserName(std::string_view name) {
    std::vector<std::string> words = Split(Trim(name), ' ');
    words.resize(2);
    firstName = words[0];
    lastName = words[1];
}

std::string UserTeacherInfo::ToString() const {
    return fmt::format("Id: {}, UserName: {}, FullName: {}, Email: {}", id, UserName(), FullName(), email);
}

Json UserTeacherInfo::ToJson() const {
    return WriteJson(*this);
}

UserTeacherInfo UserTeacherInfo::FromJson(const Json& data) {
    return ReadUser<UserTeacherInfo>(data);
}

}  // namespace backend
