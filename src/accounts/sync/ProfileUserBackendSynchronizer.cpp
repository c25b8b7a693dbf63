#include "accounts/sync/ProfileUserBackendSynchronizer.h"

#include <algorithm>

#include "accounts/profiles/ProfileExtensions.h"
#include "backend/http/BackendErrors.h"
#include "engine/core/Log.h"
#include "engine/tasks/Combine.h"
#include "profiles/sync/ProfileSynchronizers.h"

namespace accounts {

using namespace engine;
using namespace profiles;
using backend::GroupInfo;
using enum SynchronizationState;

ProfileUserBackendSynchronizer::ProfileUserBackendSynchronizer(ProfilePtr profile, IProfileManager& profileManager,
                                                               backend::ILoginAccessController& loginAccessController,
                                                               IUserTypeManager& userTypeManager,
                                                               backend::IStudentService& studentService,
                                                               backend::IGroupService& groupService,
                                                               Triggers synchronizationTriggers)
    : SynchronizerBase<IProfile>(std::move(profile), std::move(synchronizationTriggers), {}),
      m_ProfileManager(profileManager),
      m_LoginAccessController(loginAccessController),
      m_UserTypeManager(userTypeManager),
      m_StudentService(studentService),
      m_GroupService(groupService),
      m_NameInStep(Entity()->Nickname()) {
    Entity()->onInternalUpdate().Add(*this, [this](IProfile&) { m_NeedsPush = true; });
}

Task<SynchronizationState> ProfileUserBackendSynchronizer::SynchronizeState(SynchronizationState state, int,
                                                                            CancellationToken token) {
    if (state == Faulted) state = Fault().ResumeState();
    try {
        if (m_NeedsPush && Entity()->Nickname() != m_NameInStep) co_await Push(token);
        m_NeedsPush = false;
        co_await Pull(token);
    } catch (const backend::BackendExceptionBase&) {
        const SynchronizationException fault(state, std::current_exception());
        throw ProfileSynchronizationException(Entity(), AsExceptionPtr(fault));
    }
    co_return Synchronized;
}

Task<> ProfileUserBackendSynchronizer::Push(CancellationToken token) {
    const std::string name = Entity()->Nickname();
    co_await m_StudentService.UpdateStudent(backend::UserStudentInfo(Entity()->Id(), name), token);
    token.ThrowIfCancelled();
    m_NameInStep = name;
}

Task<> ProfileUserBackendSynchronizer::Pull(CancellationToken token) {
    const bool isStudent = m_UserTypeManager.UserType() == UserType::Student;
    const Task<std::vector<GroupInfo>> classes = m_GroupService.GetGroupsInfo(token);
    const Task<backend::StudentPtr> record =
        isStudent
            ? CompletedTask(std::dynamic_pointer_cast<backend::UserStudentInfo>(m_LoginAccessController.CurrentUser()))
            : m_StudentService.GetStudent(Entity()->Id(), token);
    co_await WhenAll({classes, record});
    token.ThrowIfCancelled();

    std::vector<GroupInfo> groups = classes.Result();
    const auto isMember = [&](const backend::UserStudentInfo& student) { return student.Id() == Entity()->Id(); };
    if (!isStudent)
        std::erase_if(groups, [&](const GroupInfo& group) { return std::ranges::none_of(group.profiles, isMember); });
    SetGroups(*Entity(), std::move(groups));

    if (!record.Result()) throw InvalidOperationError("The user backend has no record of " + Entity()->ToString());
    m_NameInStep = record.Result()->UserName();
    if (Entity()->Nickname() == m_NameInStep) co_return;
    Entity()->SetNickname(m_NameInStep);
    if (m_ProfileManager.Contains(*Entity())) {
        m_ProfileManager.Update(Entity());
    } else {
        Log::Exception(InvalidOperationError("BugFix: synchronizing not contained " + Entity()->ToString()));
    }
}

}  // namespace accounts
