#pragma once

#include "accounts/base/LoginAccessMode.h"
#include "accounts/base/Multiplexer.h"
#include "accounts/base/UserType.h"
#include "accounts/login/ConnectionChecker.h"
#include "accounts/login/LoginAccessControllerExtensions.h"
#include "accounts/login/StudentLoginAccessController.h"
#include "accounts/login/TeacherLoginAccessController.h"
#include "framework/persistence/IFullDataStorage.h"

namespace accounts {

// The login as the app knows it: it goes the way of the present kind of user, and offline straight to the session.
// A login first asks whether there is a network at all. The stored session is loaded at the start.
class LoginAccessControllerMultiplexer : public Multiplexer<backend::ILoginAccessController>,
                                         public backend::ILoginAccessController,
                                         public ILoginAccessForceLogoutController,
                                         public engine::IInitializable,
                                         public engine::Owner {
public:
    // The fallback is the session itself.
    LoginAccessControllerMultiplexer(framework::IFullDataStorage& storage, engine::ISecretStore& secrets,
                                     const LoginAccessMode& loginAccessMode, IUserTypeManager& userTypeManager,
                                     IConnectionChecker& connectionChecker,
                                     StudentLoginAccessController& studentController,
                                     TeacherLoginAccessController& teacherController,
                                     backend::ILoginAccessController& fallbackController,
                                     profiles::ISyncProfileManager& profileManager,
                                     IUserPlaySessionManager& userPlaySessionManager);
    ~LoginAccessControllerMultiplexer() override { End(); }

    backend::ILoginAccessController& Select() const override;
    backend::UserInfoPtr CurrentUser() const override { return Delegate().CurrentUser(); }
    bool LoggedIn() const override { return Delegate().LoggedIn(); }
    bool LoggingIn() const override { return Delegate().LoggingIn(); }
    bool SessionExpired() const override { return Delegate().SessionExpired(); }

    engine::Task<backend::UserInfoPtr> RefreshSession(engine::CancellationToken cancellationToken) override {
        return Delegate().RefreshSession(std::move(cancellationToken));
    }
    engine::Task<backend::UserInfoPtr> Login(engine::CancellationToken cancellationToken) override;
    engine::Task<backend::UserInfoPtr> Logout(engine::CancellationToken cancellationToken, bool forceLogout) override {
        return Delegate().Logout(std::move(cancellationToken), forceLogout);
    }
    void LoadSession() override;
    void Initialize() override { LoadSession(); }
    engine::Task<backend::UserInfoPtr> ForceLogout() override;

private:
    framework::IFullDataStorage& m_Storage;
    engine::ISecretStore& m_Secrets;
    const LoginAccessMode& m_LoginAccessMode;
    IUserTypeManager& m_UserTypeManager;
    IConnectionChecker& m_ConnectionChecker;
    StudentLoginAccessController& m_Student;
    TeacherLoginAccessController& m_Teacher;
    backend::ILoginAccessController& m_Fallback;
    profiles::ISyncProfileManager& m_ProfileManager;
    IUserPlaySessionManager& m_UserPlaySessionManager;
};

}  // namespace accounts
