#include "profiles/sync/ProfileStateCloudSynchronizer.h"

#include <fmt/core.h>

namespace profiles {

using namespace engine;

ProfileStateCloudSynchronizer::ProfileStateCloudSynchronizer(ProfilePtr profile, ProfileStateManagerPtr stateManager,
                                                             CloudServicePtr cloud, Triggers triggers,
                                                             const Settings& settings)
    : CloudStorageSynchronizer<IProfile>(std::move(profile), std::move(cloud), std::move(triggers), settings),
      m_StateManager(std::move(stateManager)),
      m_RemoteResourcePath(GetCloudResourcePath(*Entity(), "state")) {}

std::string ProfileStateCloudSynchronizer::ToString() const {
    return fmt::format("{}[{}]", ISynchronizer<>::ToString(), Entity()->Id());
}

Task<> ProfileStateCloudSynchronizer::SetLocal(CommitPtr commit, CancellationToken) {
    try {
        m_StateManager->SetState(std::move(commit));
    } catch (const ProfileStateSynchronizationException&) {
        throw SynchronizationException(State(), std::current_exception());
    }
    co_return;
}

Task<SynchronizationState> ProfileStateCloudSynchronizer::RecoverState(SynchronizationState state, int requestId,
                                                                       CancellationToken token) {
    if (Fault().Find<ProfileStateSynchronizationException>()) {
        return ResolveState(Fault().ResumeState(), requestId, std::move(token));
    }
    return CloudStorageSynchronizer<>::RecoverState(state, requestId, std::move(token));
}

void ProfileStateCloudSynchronizer::OnOutdatedClientSynchronizationException() {
    throw InvalidOperationError("A save from a newer version of the game is not implemented");
}

ProfileSynchronizerPtr ProfileStateSynchronizerFactory::Create(const ProfilePtr& profile) {
    ProfileStateManagerPtr stateManager = m_StorageFactory->Create(profile);
    return std::make_shared<ProfileStateCloudSynchronizer>(profile, std::move(stateManager), m_Cloud,
                                                           m_TriggerFactory.Create(), m_SettingsFactory.Create());
}

}  // namespace profiles
