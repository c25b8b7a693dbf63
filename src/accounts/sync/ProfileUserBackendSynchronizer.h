#pragma once

#include <string>

#include "accounts/base/UserType.h"
#include "backend/login/ILoginAccessController.h"
#include "backend/users/IGroupService.h"
#include "backend/users/IUserService.h"
#include "profiles/model/IProfileManager.h"
#include "profiles/sync/SynchronizerBase.h"

namespace accounts {

// Keeps a child's name and classes in step with the record that the user backend has of the child. A name that was
// changed here is sent first, again if that fails; then the backend's record counts.
class ProfileUserBackendSynchronizer : public profiles::SynchronizerBase<profiles::IProfile> {
public:
    ProfileUserBackendSynchronizer(profiles::ProfilePtr profile, profiles::IProfileManager& profileManager,
                                   backend::ILoginAccessController& loginAccessController,
                                   IUserTypeManager& userTypeManager, backend::IStudentService& studentService,
                                   backend::IGroupService& groupService, profiles::Triggers synchronizationTriggers);

protected:
    engine::Task<profiles::SynchronizationState> SynchronizeState(profiles::SynchronizationState state, int requestId,
                                                                  engine::CancellationToken token) override;

private:
    engine::Task<> Push(engine::CancellationToken token);
    engine::Task<> Pull(engine::CancellationToken token);

    profiles::IProfileManager& m_ProfileManager;
    backend::ILoginAccessController& m_LoginAccessController;
    IUserTypeManager& m_UserTypeManager;
    backend::IStudentService& m_StudentService;
    backend::IGroupService& m_GroupService;
    bool m_NeedsPush = false;
    // The last that both sides had. A change of something else, or one that was taken back, sends nothing: the backend
    // may have a newer name by now.
    std::string m_NameInStep;
};

}  // namespace accounts
