#pragma once

#include "accounts/base/UserType.h"
#include "backend/users/IUserService.h"
#include "engine/tasks/Owner.h"

namespace accounts {

// Asks the backend for the user's record where that kind of user has one.
class UserServiceAdapter : public backend::IUserService<backend::IUserInfo>, public engine::Owner {
public:
    UserServiceAdapter(IUserTypeManager& userTypeManager,
                       backend::IUserService<backend::UserStudentInfo>& userStudentService,
                       backend::IUserService<backend::UserTeacherInfo>& userTeacherService)
        : m_UserTypeManager(userTypeManager), m_Students(userStudentService), m_Teachers(userTeacherService) {}
    ~UserServiceAdapter() override { End(); }

    // Those of the service for the present kind of user.
    framework::IAuthenticator* Authenticator() const override { return Service().Authenticator(); }
    void SetAuthenticator(framework::IAuthenticator* authenticator) override;

    engine::Task<backend::UserInfoPtr> GetUserInfo(engine::CancellationToken token) override;

private:
    framework::IAuthenticable& Service() const;

    IUserTypeManager& m_UserTypeManager;
    backend::IUserService<backend::UserStudentInfo>& m_Students;
    backend::IUserService<backend::UserTeacherInfo>& m_Teachers;
};

}  // namespace accounts
