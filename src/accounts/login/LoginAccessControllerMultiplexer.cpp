#include "accounts/login/LoginAccessControllerMultiplexer.h"

#include <fmt/core.h>

#include "backend/http/BackendErrors.h"
#include "engine/core/Log.h"

namespace accounts {

using namespace engine;
using backend::UserInfoPtr;

LoginAccessControllerMultiplexer::LoginAccessControllerMultiplexer(
    framework::IFullDataStorage& storage, ISecretStore& secrets, const LoginAccessMode& loginAccessMode,
    IUserTypeManager& userTypeManager, IConnectionChecker& connectionChecker,
    StudentLoginAccessController& studentController, TeacherLoginAccessController& teacherController,
    backend::ILoginAccessController& fallbackController, profiles::ISyncProfileManager& profileManager,
    IUserPlaySessionManager& userPlaySessionManager)
    : m_Storage(storage),
      m_Secrets(secrets),
      m_LoginAccessMode(loginAccessMode),
      m_UserTypeManager(userTypeManager),
      m_ConnectionChecker(connectionChecker),
      m_Student(studentController),
      m_Teacher(teacherController),
      m_Fallback(fallbackController),
      m_ProfileManager(profileManager),
      m_UserPlaySessionManager(userPlaySessionManager) {
    // All three have their news from there.
    fallbackController.OnCurrentUserChanged.Add(*this, [this](const UserInfoPtr& user) { OnCurrentUserChanged(user); });
}

backend::ILoginAccessController& LoginAccessControllerMultiplexer::Select() const {
    if (m_LoginAccessMode.IsWithoutAccounts()) return m_Fallback;
    switch (m_UserTypeManager.UserType()) {
    case UserType::Student: return m_Student;
    case UserType::Teacher:
    case UserType::Parent: return m_Teacher;
    }
    return m_Fallback;
}

Task<UserInfoPtr> LoginAccessControllerMultiplexer::Login(CancellationToken cancellationToken) {
    const bool isReached = co_await m_ConnectionChecker.Ping(cancellationToken);
    if (!isReached) {
        throw backend::LoginAccessException(
            fmt::format("Ping to {} failed: No internet connection", m_ConnectionChecker.Endpoint()),
            std::make_exception_ptr(backend::BackendNetworkException("No internet connection")));
    }
    co_return co_await Delegate().Login(cancellationToken);
}

void LoginAccessControllerMultiplexer::LoadSession() {
    // A school may have tried the game before it had its accounts. No server knows whoever logged in then.
    const bool hasAccounts = !m_LoginAccessMode.IsWithoutAccounts();
    LoadSessionSafely(Delegate(), m_Storage, m_Secrets,
                      hasAccounts ? SessionWithoutAccount::Deleted : SessionWithoutAccount::Kept);
}

Task<UserInfoPtr> LoginAccessControllerMultiplexer::ForceLogout() {
    const UserInfoPtr present = CurrentUser();
    Log::Info(fmt::format("===> Forcing logout for user {}", present ? present->Id() : "none"));
    RemoveAllKeepingSaves(m_ProfileManager);
    const UserInfoPtr user = co_await m_Fallback.Logout({}, false);
    co_await m_UserPlaySessionManager.Quit();
    co_return user;
}

}  // namespace accounts
