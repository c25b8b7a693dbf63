#pragma once

#include "backend/http/BackendErrors.h"
#include "backend/stubs/BackendServiceStub.h"
#include "backend/users/ActivityReport.h"
#include "backend/users/IGroupService.h"
#include "backend/users/IUserService.h"

// The user backend in memory, for the offline mode. What they change lasts as long as the data that they were given.
namespace backend {

template <class T>
class UserServiceStubBase : public BoundServiceStub, public virtual IUserService<T> {
public:
    using BoundServiceStub::BoundServiceStub;

    engine::Task<std::shared_ptr<T>> GetUserInfo(engine::CancellationToken token) override {
        co_await EmulateRequest(token);
        const IBackendUserStub* user = GetUser();
        if (!user) throw BackendException(engine::HttpStatusCode::NotFound, "User not found");
        co_return std::dynamic_pointer_cast<T>(user->UserInfo());
    }
};

class UserTeacherServiceStub : public UserServiceStubBase<UserTeacherInfo> {
public:
    using UserServiceStubBase::UserServiceStubBase;
};

// Only a teacher may read or rename a student. Both answer the stored record itself.
class UserStudentServiceStub : public UserServiceStubBase<UserStudentInfo>, public IStudentService {
public:
    using UserServiceStubBase::UserServiceStubBase;

    engine::Task<StudentPtr> UpdateStudent(UserStudentInfo student, engine::CancellationToken token) override;
    engine::Task<StudentPtr> GetStudent(std::string id, engine::CancellationToken token) override;
};

class GroupServiceStub : public BoundServiceStub, public IGroupService {
public:
    using BoundServiceStub::BoundServiceStub;

    engine::Task<GroupInfo> GetGroupInfo(std::string groupId, engine::CancellationToken token) override;
    engine::Task<std::vector<GroupInfo>> GetGroupsInfo(engine::CancellationToken token) override;
    // Unlike the real backend, it answers an unknown code with 401.
    engine::Task<GroupInfo> JoinGroup(std::string groupCode, engine::CancellationToken token) override;
    engine::Task<GroupInfo> AddStudentToGroup(std::string profileId, std::string groupId,
                                              engine::CancellationToken token) override;

private:
    BackendGroupStub* FindGroup(std::string BackendGroupStub::*field, const std::string& value) const;
    GroupInfo Enrol(const std::string& studentId, BackendGroupStub& group) const;
};

class ActivityReportServiceStub : public BackendServiceStub {
public:
    using BackendServiceStub::BackendServiceStub;

    // False while the data says that the server is broken.
    engine::Task<bool> PublishActivityReport(ActivityReport report, engine::CancellationToken token);
};

}  // namespace backend
