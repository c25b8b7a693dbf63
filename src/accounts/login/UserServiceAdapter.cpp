#include "accounts/login/UserServiceAdapter.h"

namespace accounts {

using namespace engine;

void UserServiceAdapter::SetAuthenticator(framework::IAuthenticator* authenticator) {
    Service().SetAuthenticator(authenticator);
}

Task<backend::UserInfoPtr> UserServiceAdapter::GetUserInfo(CancellationToken token) {
    if (m_UserTypeManager.UserType() == UserType::Student) co_return co_await m_Students.GetUserInfo(token);
    co_return co_await m_Teachers.GetUserInfo(token);
}

framework::IAuthenticable& UserServiceAdapter::Service() const {
    switch (m_UserTypeManager.UserType()) {
    case UserType::Student: return m_Students;
    case UserType::Teacher:
    case UserType::Parent: return m_Teachers;
    }
    throw ArgumentError("UserType");
}

}  // namespace accounts
