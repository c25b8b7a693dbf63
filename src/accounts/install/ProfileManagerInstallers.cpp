#include "accounts/install/ProfileManagerInstallers.h"

#include <memory>

#include "accounts/install/BackendScriptableInstaller.h"
#include "accounts/profiles/ProfileManagerStorer.h"
#include "accounts/profiles/ProfileUserService.h"
#include "accounts/sessions/ProfileSessionCommandManager.h"
#include "accounts/sessions/ProfileSessionInstallers.h"
#include "accounts/sync/ProfileCloudStorageService.h"
#include "accounts/sync/ProfileSyncStorageOnStateChanged.h"
#include "accounts/sync/ProfileSynchronizers.h"
#include "accounts/sync/ProfileUserBackendSynchronizer.h"
#include "profiles/model/ProfileManager.h"
#include "profiles/sync/ProfileServiceStub.h"
#include "profiles/sync/SyncProfileManager.h"

namespace accounts {

using namespace engine;
using namespace profiles;

namespace {

using BackendVersion = ProfileOnlineManagerInstaller::BackendVersion;
// Makes a client of the cloud for one profile.
using ClientFactory = std::function<ProfileCloudStorageService::ServicePtr(const IProfile&)>;

template <class T>
void BindValue(Container& container, T value) {
    container.BindInstance(std::make_shared<T>(std::move(value)));
}

// Everybody else gets the synchronising list, which alone holds the plain one.
void BindProfileList(Container& container, int capacity) {
    container.Bind<ProfileManager>(capacity).OnlyAs<IProfileManager>().OnlyFor<SyncProfileManager>();
    container.Bind<SyncProfileManager>().OnlyAs<ISyncProfileManager, IProfileManager>();
    container.Bind<ProfileManagerStorer>();
}

void BindSessions(Container& container) {
    container.Bind<ProfileSessionCommandManager>().OnlyAs<IProfileSessionManager>();
    container.BindFactory<IProfileSession, ProfileSessionCommandManager::Session, ProfilePtr>();
}

ClientFactory ClientsInMemory(Container& container) {
    container.Bind<CloudStorageStub>().As<ICloudStorageStub>();
    container.Bind<NetworkStub>().OnlyAs<INetworkStub>().OnlyFor<AuthenticableCloudStorageServiceStub>().Transient();
    // The paths of all children are the same, so it is the token that keeps them apart.
    return [&container](const IProfile& profile) {
        return container.Create<AuthenticableCloudStorageServiceStub>(Secret(profile.Id()));
    };
}

ClientFactory ClientsOf(const ProfileOnlineManagerInstaller::Settings& settings) {
    if (settings.backendVersion == BackendVersion::FrontEndProxy) {
        return [uri = settings.cloudStorageUri](const IProfile&) {
            return std::make_shared<AuthenticableCloudStorageFrontEndProxyService>(uri);
        };
    }
    const auto blobs = std::make_shared<BlobStorageService>(kCloudTimeout);
    return [uri = settings.cloudStorageUri, blobs](const IProfile&) {
        return std::make_shared<AuthenticableCloudStorageSasService>(
            blobs, std::make_shared<AuthenticableSasProviderService>(uri, kCloudTimeout));
    };
}

void BindCloudServices(Container& container, ClientFactory makeClient) {
    const auto make = [&container, makeClient = std::move(makeClient)](ProfilePtr profile) {
        const auto& authProviders = container.Resolve<Factory<backend::IExternalAuthorizationProviderService>>();
        return std::make_unique<ProfileCloudStorageService>(
            profile, makeClient(*profile), container.Resolve<framework::IAuthenticator>(), authProviders());
    };
    container.BindInstance(std::make_shared<CloudServiceFactory>(make));
}

void BindSynchronizerFactory(Container& container, SynchronizerFactory make) {
    container.BindInstance(std::make_shared<SynchronizerFactory>(std::move(make))).OnlyFor<ProfileSynchronizer>();
}

// Each synchroniser gets triggers of its own.
template <class... Trigger>
Triggers MakeTriggers(Container& container) {
    return {std::shared_ptr<ISynchronizationTrigger>(container.Create<Trigger>())...};
}

template <class Synchronizer, class... Trigger>
void BindSynchronizer(Container& container) {
    BindSynchronizerFactory(container, [&container](const ProfilePtr& profile) {
        return container.Create<Synchronizer>(profile, MakeTriggers<Trigger...>(container));
    });
}

std::unique_ptr<ISynchronizer<IProfile>> MakeUserBackendSynchronizer(Container& container, const ProfilePtr& profile) {
    return std::make_unique<ProfileUserBackendSynchronizer>(
        profile, container.Resolve<IProfileManager>(), container.Resolve<backend::ILoginAccessController>(),
        container.Resolve<IUserTypeManager>(), container.Resolve<backend::IStudentService>(),
        container.Resolve<backend::IGroupService>(), MakeTriggers<SynchronizeOnResumeTrigger>(container));
}

}  // namespace

void ProfileManagerScriptableInstaller::InstallBindings(Container& container) const {
    if (!container.Has<ProfileAvatarBundle>()) BindValue(container, profileAvatarBundle);
    BindValue(container, profileImportSettings);
    BindValue(container, profileManagementControllerSettings);
    InstallProfileManager(container);
    // Services start in this order, and it needs the stored list.
    ProfileAvatarPatcherInstaller().InstallBindings(container);
    InstallProfileSessionManager(container);
}

void ProfileOfflineManagerInstaller::InstallProfileManager(Container& container) const {
    BindProfileList(container, profileCapacity);
    container.BindFactory<ISynchronizer<IProfile>, ProfileSynchronizerStub, ProfilePtr>();
    container.Bind<ProfileSynchronizerManager>().OnlyAs<ISynchronizerManager<IProfile>>();
    container.Bind<ProfileServiceStub>().OnlyAs<IProfileService>();
}

void ProfileOfflineManagerInstaller::InstallProfileSessionManager(Container& container) const {
    BindSessions(container);
}

void ProfileOnlineManagerInstaller::InstallProfileManager(Container& container) const {
    BindProfileList(container, settings.profileCapacity);
    container.Bind<ProfileUserService>().OnlyAs<IProfileService>();
    InstallProfileSynchronization(container);
}

void ProfileOnlineManagerInstaller::InstallProfileSynchronization(Container& container) const {
    // Made anew for each synchroniser, which so gets a colour of its own in the log.
    container
        .BindMadeBy<CloudStorageSynchronizer<>::Settings>([debug = Debug()](Container&) {
            return std::make_shared<CloudStorageSynchronizer<>::Settings>(
                CloudStorageSynchronizer<>::Settings{.debug = debug});
        })
        .Transient();
    const auto* const build = container.TryResolve<BackendScriptableInstaller::Settings>();
    BindCloudServices(container, build && build->useStubs ? ClientsInMemory(container) : ClientsOf(settings));
    if (!container.Has<IProfileCloudResourcePathProvider>()) {
        container.Bind<ApplicationBundleIdentifierCloudResourcePathProvider>()
            .OnlyAs<IProfileCloudResourcePathProvider>();
    }
    BindSynchronizer<ProfileStateCloudSynchronizer, ProfileSyncStorageOnStateChanged, ProfileSyncStorageOnResume>(
        container);
    BindSynchronizer<ProfileMetadataCloudSynchronizer, SynchronizeOnResumeTrigger>(container);
    BindSynchronizerFactory(container, std::bind_front(MakeUserBackendSynchronizer, std::ref(container)));
    container.BindFactory<ISynchronizer<IProfile>, ProfileSynchronizer, ProfilePtr>()
        .OnlyFor<ProfileSynchronizerManager>();
    container.Bind<ProfileSynchronizerManager>().OnlyAs<ISynchronizerManager<IProfile>>();
    InstallSynchronizationTriggers(container);
}

void ProfileOnlineManagerInstaller::InstallSynchronizationTriggers(Container& container) const {
    constexpr int kDebugSeconds = 5;
    BindValue(container,
              Debug() ? ProfileSyncStorageOnResume::Settings{kDebugSeconds} : syncStorageOnResumeTriggerSettings);
    BindValue(container, Debug() ? SynchronizeOnResumeTrigger::Settings{kDebugSeconds} : syncOnResumeTriggerSettings);
}

void ProfileOnlineManagerInstaller::InstallProfileSessionManager(Container& container) const {
    if (!container.Has<IProfileSessionManager>()) BindSessions(container);
}

}  // namespace accounts
