#pragma once

#include <memory>
#include <string>

#include "profiles/sync/CloudStorageSynchronizer.h"
#include "profiles/sync/IProfileStateManager.h"
#include "profiles/sync/ProfileSynchronizers.h"

namespace profiles {

// Keeps a child's save in step with the cloud. A newer copy that comes while the child plays is a fault, which the
// next synchronisation mends once the play has been paused.
// Disposing it deletes the save. Stopping or destroying it doesn't.
class ProfileStateCloudSynchronizer : public CloudStorageSynchronizer<IProfile> {
public:
    ProfileStateCloudSynchronizer(ProfilePtr profile, ProfileStateManagerPtr stateManager, CloudServicePtr cloud,
                                  Triggers triggers = {}, const Settings& settings = {});

    std::string ToString() const override;
    std::string RemoteResourcePath() const override { return m_RemoteResourcePath; }
    IProfileStateManager& StateManager() const { return *m_StateManager; }

protected:
    bool LocalExists() override { return GetLocal() != nullptr; }
    CommitPtr GetLocal() override { return m_StateManager->GetState(); }
    engine::Task<> SetLocal(CommitPtr commit, engine::CancellationToken token) override;
    engine::Task<SynchronizationState> RecoverState(SynchronizationState state, int requestId,
                                                    engine::CancellationToken token) override;
    void OnOutdatedClientSynchronizationException() override;
    void ForgetLocal() override { m_StateManager->SetState(nullptr); }
    void OnStopped() override { m_StateManager->Dispose(); }

private:
    ProfileStateManagerPtr m_StateManager;
    std::string m_RemoteResourcePath;
};

class ProfileStateSynchronizerFactory : public IProfileSynchronizerFactory {
public:
    using Settings = CloudStorageSynchronizer<>::Settings;

    ProfileStateSynchronizerFactory(CloudServicePtr cloud, std::shared_ptr<IProfileStateManagerFactory> storageFactory,
                                    FuncFactory<Triggers> triggerFactory = {},
                                    FuncFactory<Settings> settingsFactory = {})
        : m_Cloud(std::move(cloud)),
          m_StorageFactory(std::move(storageFactory)),
          m_TriggerFactory(std::move(triggerFactory)),
          m_SettingsFactory(std::move(settingsFactory)) {}

    ProfileSynchronizerPtr Create(const ProfilePtr& profile) override;

private:
    CloudServicePtr m_Cloud;
    std::shared_ptr<IProfileStateManagerFactory> m_StorageFactory;
    FuncFactory<Triggers> m_TriggerFactory;
    FuncFactory<Settings> m_SettingsFactory;
};

}  // namespace profiles
