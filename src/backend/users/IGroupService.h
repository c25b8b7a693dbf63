#pragma once

#include <string>
#include <vector>

#include "backend/users/UserInfo.h"
#include "engine/tasks/Task.h"
#include "framework/auth/IAuthenticator.h"

namespace backend {

// A class, and the students in it.
struct GroupInfo {
    std::string id;
    std::string name;
    // What a student types to join.
    std::string code;
    std::vector<UserStudentInfo> profiles;
    ENGINE_FIELDS(id, name, code, profiles)

    bool operator==(const GroupInfo&) const = default;
};

class IGroupService : public virtual framework::IAuthenticable {
public:
    virtual engine::Task<GroupInfo> GetGroupInfo(std::string groupId, engine::CancellationToken token) = 0;
    // Those of the user who is logged in.
    virtual engine::Task<std::vector<GroupInfo>> GetGroupsInfo(engine::CancellationToken token) = 0;
    virtual engine::Task<GroupInfo> JoinGroup(std::string groupCode, engine::CancellationToken token) = 0;
    virtual engine::Task<GroupInfo> AddStudentToGroup(std::string profileId, std::string groupId,
                                                      engine::CancellationToken token) = 0;
};

}  // namespace backend
