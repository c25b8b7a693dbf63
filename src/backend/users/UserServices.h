#pragma once

#include "backend/users/BackendService.h"
#include "backend/users/IGroupService.h"
#include "backend/users/IUserService.h"

// The clients of the user backend. Their twins without a network are in backend/stubs/.
namespace backend {

class UserTeacherService : public BackendService, public IUserService<UserTeacherInfo> {
public:
    using BackendService::BackendService;

    engine::Task<TeacherPtr> GetUserInfo(engine::CancellationToken token) override;
};

class UserStudentService : public BackendService, public IStudentService {
public:
    using BackendService::BackendService;

    engine::Task<StudentPtr> UpdateStudent(UserStudentInfo student, engine::CancellationToken token) override;
    engine::Task<StudentPtr> GetStudent(std::string id, engine::CancellationToken token) override;
    engine::Task<StudentPtr> GetUserInfo(engine::CancellationToken token) override;
};

class GroupService : public BackendService, public IGroupService {
public:
    using BackendService::BackendService;

    engine::Task<GroupInfo> GetGroupInfo(std::string groupId, engine::CancellationToken token) override;
    engine::Task<std::vector<GroupInfo>> GetGroupsInfo(engine::CancellationToken token) override;
    // The backend answers an unknown code with 404.
    engine::Task<GroupInfo> JoinGroup(std::string groupCode, engine::CancellationToken token) override;
    engine::Task<GroupInfo> AddStudentToGroup(std::string profileId, std::string groupId,
                                              engine::CancellationToken token) override;
};

class ExternalAuthorizationProviderService : public BackendService, public IExternalAuthorizationProviderService {
public:
    using BackendService::BackendService;

    engine::Task<engine::Secret> GetAuthorizationToken(std::string profileId, engine::CancellationToken token) override;
};

// The backend takes no reports; only the offline twin can publish one.
class ActivityReportService : public BackendService {
public:
    using BackendService::BackendService;
};

}  // namespace backend
