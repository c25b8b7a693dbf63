#include "accounts/sync/ProfileSynchronizers.h"

#include "accounts/profiles/ProfileExtensions.h"
#include "engine/tasks/Waits.h"
#include "framework/core/BuildEnv.h"

namespace accounts {

using namespace engine;
using namespace profiles;

namespace {

std::vector<std::shared_ptr<ISynchronizer<IProfile>>> MakeSynchronizers(
    const ProfilePtr& entity, const std::vector<SynchronizerFactory*>& factories) {
    std::vector<std::shared_ptr<ISynchronizer<IProfile>>> synchronizers;
    for (const SynchronizerFactory* factory : factories) synchronizers.push_back((*factory)(entity));
    return synchronizers;
}

}  // namespace

std::string ApplicationBundleIdentifierCloudResourcePathProvider::GetRemoteResourcePath(const IProfile&,
                                                                                        std::string_view resourceName) {
    return framework::BuildEnv::GetPref("BUILD_BUNDLE_ID").value_or("") + "/" + std::string(resourceName);
}

ProfileStateCloudSynchronizer::ProfileStateCloudSynchronizer(ProfilePtr entity, Triggers triggers,
                                                             IProfileCloudResourcePathProvider& pathProvider,
                                                             IProfileStateManagerFactory& stateManager,
                                                             const CloudServiceFactory& cloudStorageService,
                                                             const Settings& settings)
    : profiles::ProfileStateCloudSynchronizer(entity, stateManager.Create(entity), cloudStorageService(entity),
                                              std::move(triggers), settings),
      m_RemoteResourcePath(pathProvider.GetRemoteResourcePath(*entity, "state")) {}

ProfileMetadataCloudSynchronizer::ProfileMetadataCloudSynchronizer(ProfilePtr entity, Triggers triggers,
                                                                   IProfileManager& profileManager,
                                                                   IProfileCloudResourcePathProvider& pathProvider,
                                                                   const CloudServiceFactory& cloudStorageService,
                                                                   const Settings& settings)
    : profiles::ProfileMetadataCloudSynchronizer(entity, cloudStorageService(entity), std::move(triggers), settings),
      m_ProfileManager(profileManager),
      m_RemoteResourcePath(pathProvider.GetRemoteResourcePath(*entity, "metadata")) {}

Task<> ProfileMetadataCloudSynchronizer::SetLocal(CommitPtr commit, CancellationToken token) {
    co_await profiles::ProfileMetadataCloudSynchronizer::SetLocal(std::move(commit), std::move(token));
    UpdateProfileAsync();
}

Task<> ProfileMetadataCloudSynchronizer::UpdateProfileAsync() {
    co_await NextFrame();
    if (m_ProfileManager.Contains(*Entity())) m_ProfileManager.Update(Entity());
}

ProfileSynchronizer::ProfileSynchronizer(ProfilePtr entity, std::vector<SynchronizerFactory*> factories)
    : CompositeSynchronizer<IProfile>(entity, MakeSynchronizers(entity, factories), {}) {}

ProfileSynchronizerManager::SynchronizerPtr ProfileSynchronizerManager::Create(const ProfilePtr& profile) {
    if (Contains(*profile)) throw ProfileException(*profile, "{0} synchronizer already created");
    const SynchronizerPtr synchronizer = IsOnline(*profile) ? m_Factory(profile) : m_FactoryStub.Create(profile);
    Hold(*profile, synchronizer)->Initialize();
    return synchronizer;
}

}  // namespace accounts
