#pragma once

#include <memory>
#include <string>

#include "backend/users/UserInfo.h"
#include "engine/tasks/Task.h"
#include "framework/auth/IAuthenticator.h"

namespace backend {

template <class T>
class IUserService : public virtual framework::IAuthenticable {
public:
    // The user whom the current token belongs to. Offline it is null when that user is no T.
    virtual engine::Task<std::shared_ptr<T>> GetUserInfo(engine::CancellationToken token) = 0;
};

class IStudentService : public virtual IUserService<UserStudentInfo> {
public:
    virtual engine::Task<StudentPtr> UpdateStudent(UserStudentInfo student, engine::CancellationToken token) = 0;
    virtual engine::Task<StudentPtr> GetStudent(std::string id, engine::CancellationToken token) = 0;
};

class IExternalAuthorizationProviderService : public virtual framework::IAuthenticable {
public:
    // The bearer token for one profile's files in the cloud.
    virtual engine::Task<engine::Secret> GetAuthorizationToken(std::string profileId,
                                                               engine::CancellationToken token) = 0;
};

}  // namespace backend
