#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/core/CommandAssets.h"
#include "framework/persistence/IDataStorage.h"
#include "hub/core/Session.h"
#include "hub/tokens/ILoginAccessController.h"
#include "profiles/cloud/CloudStorageStub.h"
#include "profiles/cloud/NetworkStub.h"
#include "profiles/model/ProfileManager.h"
#include "profiles/sync/ICloudStorageServiceWithRefreshableToken.h"
#include "profiles/sync/IProfileStateManager.h"
#include "profiles/sync/ProfileSynchronizers.h"

namespace profiles {
class IProfileService;
class IProfileSessionManager;
}  // namespace profiles

namespace hub {

class TovariFamilyManager;
struct TovariFamilyProductSettings;

// Builds everything that keeps a family's children and their saves, once, and hands it to the manager. The game says
// what a save is, and when to synchronise it. In the environment `stub` there is a service and a cloud in memory.
class ProfileSystemInstaller {
public:
    using Command = std::shared_ptr<framework::ICommand>;

    // Local keeps everything on this device.
    enum class SyncMode { Synchronized, Local };

    struct Settings {
        // Our own product's, a fresh copy each time.
        static Settings Load();

        int capacity = 10;
        SyncMode syncMode = SyncMode::Synchronized;
        bool syncDebugEnabled = false;
        std::string profileManagerStorageKey = "Profiles";
        // Of `production` and `qa`, of `experimental` and of `stage`.
        std::string cloudStorageProduction = "https://storage.tovari.invalid";
        std::string cloudStorageDev = "https://storage.tovari-experimental.invalid";
        std::string cloudStorageStaging = "https://storage.tovari-stage.invalid";
        ENGINE_FIELDS(capacity, syncMode, syncDebugEnabled, profileManagerStorageKey, cloudStorageProduction,
                      cloudStorageDev, cloudStorageStaging)
    };

    ProfileSystemInstaller() = default;
    ProfileSystemInstaller(const ProfileSystemInstaller&) = delete;
    virtual ~ProfileSystemInstaller() = default;

    // What it is given must outlive the manager's services, and so must this.
    void Install(TovariFamilyManager& manager, framework::IDataStorage& storage, IUserIdProvider& userIdProvider,
                 IAuthenticatorProvider& authenticatorProvider, TovariFamilyProductSettings& productSettings,
                 BackendSettings& backendSettings);

    Settings settings = Settings::Load();
    // What starts, leaves and reloads the game for a child. Only the last may be none.
    Command startProfile;
    Command quitProfile;
    Command reloadProfile;
    Command tearDownProfile;

    // The cloud in memory.
    profiles::CloudStorageStub StorageStub;
    profiles::NetworkStub NetworkStub;

protected:
    // Asked more than once, it answers the same one.
    virtual std::shared_ptr<profiles::IProfileStateManagerFactory> ResolveProfileStateManagerFactory() = 0;
    // New ones for each child: for all of its synchronisers together, for what the family service knows, and for the
    // two documents in the cloud.
    virtual profiles::Triggers ResolveProfileSynchronizerTriggers() { return {}; }
    virtual profiles::Triggers ResolveProfileServiceSynchronizerTriggers() { return {}; }
    virtual profiles::Triggers ResolveProfileDataSynchronizerTriggers() { return {}; }
    virtual profiles::Triggers ResolveProfileStateSynchronizerTriggers() { return {}; }

    const std::shared_ptr<profiles::IProfileSessionManager>& ResolveProfileSessionManager();
    TovariFamilyManager& Manager() const { return *m_Manager; }

private:
    using CloudServicePtr = std::shared_ptr<profiles::ICloudStorageServiceWithRefreshableToken>;
    using ServicePtr = std::shared_ptr<profiles::IProfileService>;

    void TakeWhatAnEarlierReleaseLeft(const profiles::ProfileManager& children);
    const std::shared_ptr<profiles::ProfileManager>& ResolveProfileManager();
    const CloudServicePtr& ResolveProfileCloudStorageService();
    std::shared_ptr<profiles::IProfileSynchronizerFactory> ResolveProfileSynchronizerFactory(
        const ServicePtr& service, const ServicePtr& familyService);
    std::string ResolveCloudStorageUrl() const;

    TovariFamilyManager* m_Manager = nullptr;
    std::shared_ptr<profiles::ProfileManager> m_ProfileManager;
    std::shared_ptr<profiles::IProfileSessionManager> m_ProfileSessionManager;
    CloudServicePtr m_CloudStorageService;
};

}  // namespace hub
