#pragma once

#include "accounts/login/SessionController.h"
#include "accounts/sessions/IUserPlaySessionManager.h"
#include "framework/persistence/IDataStorageManager.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace accounts {

class TeacherMode;

// Logs a student in and out. After a login the device holds no profile. Before a logout the student's own is sent to
// the cloud and taken off the device; when that fails nothing has changed, and a LoginAccessException says why.
class StudentLoginAccessController : public SessionController {
public:
    StudentLoginAccessController(profiles::ISyncProfileManager& profileManager,
                                 IUserPlaySessionManager& userPlaySessionManager,
                                 backend::ILoginAccessController& loginAccessController, TeacherMode& teacherMode,
                                 framework::IDataStorageManager& dataStorageManager)
        : SessionController(loginAccessController),
          m_ProfileManager(profileManager),
          m_UserPlaySessionManager(userPlaySessionManager),
          m_TeacherMode(teacherMode),
          m_DataStorageManager(dataStorageManager) {}
    ~StudentLoginAccessController() override { End(); }

    engine::Task<backend::UserInfoPtr> Login(engine::CancellationToken cancellationToken) override;
    // Forced, it asks no cloud, and leaves the profile for the next login to clear away.
    engine::Task<backend::UserInfoPtr> Logout(engine::CancellationToken cancellationToken, bool forceLogout) override;
    engine::Task<> SynchronizeBeforeLogout(engine::CancellationToken cancellationToken);

private:
    profiles::ISyncProfileManager& m_ProfileManager;
    IUserPlaySessionManager& m_UserPlaySessionManager;
    TeacherMode& m_TeacherMode;
    framework::IDataStorageManager& m_DataStorageManager;
};

}  // namespace accounts
