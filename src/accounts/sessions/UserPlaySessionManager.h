#pragma once

#include "accounts/base/UserTypeManager.h"
#include "accounts/sessions/IUserPlaySessionManager.h"
#include "engine/tasks/Owner.h"

namespace framework {
class ITransitionerManager;
}

namespace profiles {
class IProfileManager;
class IProfileSessionManager;
}  // namespace profiles

namespace accounts {

// Sends a student straight into the game, as the current profile. Without one, Start is an InvalidOperationError.
class UserStudentPlaySessionManager : public IUserPlaySessionManager, public engine::Owner {
public:
    UserStudentPlaySessionManager(profiles::IProfileManager& profileManager,
                                  profiles::IProfileSessionManager& profileSessionManager,
                                  framework::ITransitionerManager& transitionerManager)
        : m_ProfileManager(profileManager),
          m_ProfileSessionManager(profileSessionManager),
          m_TransitionerManager(transitionerManager) {}
    ~UserStudentPlaySessionManager() override { End(); }

    engine::Task<> Start() override;
    // Nobody counts as playing from then on.
    engine::Task<> Quit() override;

private:
    profiles::IProfileManager& m_ProfileManager;
    profiles::IProfileSessionManager& m_ProfileSessionManager;
    framework::ITransitionerManager& m_TransitionerManager;
};

// Sends a teacher or a parent to the main menu, where they choose who plays.
class UserTeacherPlaySessionManager : public IUserPlaySessionManager {
public:
    explicit UserTeacherPlaySessionManager(framework::ITransitionerManager& transitionerManager)
        : m_TransitionerManager(transitionerManager) {}

    engine::Task<> Start() override;
    engine::Task<> Quit() override;

private:
    framework::ITransitionerManager& m_TransitionerManager;
};

// For a build without accounts: everybody goes the teacher's ways.
class UserOfflinePlaySessionManager : public UserTeacherPlaySessionManager {
public:
    using UserTeacherPlaySessionManager::UserTeacherPlaySessionManager;
};

// Asks at every call who the user is by now.
class UserPlaySessionManager : public Multiplexer<IUserPlaySessionManager>, public IUserPlaySessionManager {
public:
    UserPlaySessionManager(UserTypeManager& userTypeManager, UserStudentPlaySessionManager& studentSessionManager,
                           UserTeacherPlaySessionManager& teacherSessionManager)
        : m_UserTypeManager(userTypeManager), m_Student(studentSessionManager), m_Teacher(teacherSessionManager) {}

    IUserPlaySessionManager& Select() const override;
    engine::Task<> Start() override { return Delegate().Start(); }
    engine::Task<> Quit() override { return Delegate().Quit(); }

private:
    UserTypeManager& m_UserTypeManager;
    UserStudentPlaySessionManager& m_Student;
    UserTeacherPlaySessionManager& m_Teacher;
};

struct UserOnlinePlaySessionManagerInstaller : UserPlaySessionScriptableInstaller {
    void InstallBindings(engine::Container& container) const override;
};

struct UserOfflinePlaySessionManagerInstaller : UserPlaySessionScriptableInstaller {
    void InstallBindings(engine::Container& container) const override;
};

}  // namespace accounts
