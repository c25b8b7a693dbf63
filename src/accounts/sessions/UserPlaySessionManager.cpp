/*
 * Decides what starting and quitting mean for each type of user. A student plays as the current
 * profile through the profile sessions, while teachers and parents just move between the main menu
 * and the login scene. Select picks one of the two managers by the user type at the moment of
 * asking. The installers bind either that choice or the offline manager as
 * IUserPlaySessionManager.
 */
#include "accounts/sessions/UserPlaySessionManager.h"

#include "accounts/base/Scenes.h"
#include "framework/scenes/TransitionerManager.h"
#include "profiles/model/IProfileManager.h"
#include "profiles/sessions/ProfileSessionManager.h"

namespace accounts {

using namespace engine;

Task<> UserStudentPlaySessionManager::Start() {
    const profiles::ProfilePtr profile = m_ProfileManager.Current();
    if (!profile) throw InvalidOperationError("There is no current profile to play as");
    // Kept for later, because C++ allows no co_await inside a catch block and the teardown must be
    // awaited. The caller still gets the first error, unless the teardown itself throws.
    std::exception_ptr failure;
    try {
        co_await m_ProfileSessionManager.Start(profile);
    } catch (...) {
        failure = std::current_exception();
    }
    if (!failure) co_return;
    // Or the profile would count as playing while no game is there.
    co_await m_ProfileSessionManager.TearDownAll();
    std::rethrow_exception(failure);
}

Task<> UserStudentPlaySessionManager::Quit() {
    // The sessions are torn down before the scene changes; if that fails, the login scene isn't
    // loaded.
    co_await m_ProfileSessionManager.TearDownAll();
    co_await GoToScene(m_TransitionerManager, kLoginScene);
}

Task<> UserTeacherPlaySessionManager::Start() {
    return GoToScene(m_TransitionerManager, kMainMenuScene);
}

Task<> UserTeacherPlaySessionManager::Quit() {
    return GoToScene(m_TransitionerManager, kLoginScene);
}

IUserPlaySessionManager& UserPlaySessionManager::Select() const {
    switch (m_UserTypeManager.UserType()) {
    case UserType::Student: return m_Student;
    case UserType::Teacher:
    case UserType::Parent: return m_Teacher;
    }
    // Reached only by a value outside the three cases above.
    throw ArgumentError("userType");
}

void UserOnlinePlaySessionManagerInstaller::InstallBindings(Container& container) const {
    // Both are bound for the selector alone; others come to them through IUserPlaySessionManager.
    container.Bind<UserStudentPlaySessionManager>().OnlyFor<UserPlaySessionManager>();
    container.Bind<UserTeacherPlaySessionManager>().OnlyFor<UserPlaySessionManager>();
    container.Bind<UserPlaySessionManager>().OnlyAs<IUserPlaySessionManager>();
}

void UserOfflinePlaySessionManagerInstaller::InstallBindings(Container& container) const {
    container.Bind<UserOfflinePlaySessionManager>().OnlyAs<IUserPlaySessionManager>();
}

}  // namespace accounts
