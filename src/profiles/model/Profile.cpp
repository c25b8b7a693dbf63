#include "profiles/model/Profile.h"

#include "engine/core/Strings.h"

namespace profiles {

Profile& Profile::operator=(const Profile& other) {
    m_Id = other.m_Id;
    m_Nickname = other.m_Nickname;
    m_Data = other.m_Data;
    return *this;
}

void Profile::Fields(engine::FieldList& field) {
    field("id", m_Id);
    field("nickname", m_Nickname);
    field("data", m_Data);
}

ProfileException::ProfileException(const IProfile& profile, std::string_view message, std::source_location origin)
    : Error(engine::ReplaceAll(message, "{0}", profile.ToString()), origin) {}

}  // namespace profiles
