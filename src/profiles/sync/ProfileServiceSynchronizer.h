#pragma once

#include <string>

#include "profiles/sync/IProfileService.h"
#include "profiles/sync/ProfileSynchronizers.h"

namespace profiles {

// Keeps a nickname in step with the profile service, which must outlive it. The first time it takes the service's;
// after that, one that was changed here is sent. Failures of the service pass to the caller.
class ProfileServiceSynchronizer : public SynchronizerBase<IProfile> {
public:
    ProfileServiceSynchronizer(ProfilePtr profile, IProfileService& service, Triggers triggers = {},
                               DebugSettings debugSettings = {});

    std::string ToString() const override;

protected:
    engine::Task<SynchronizationState> SynchronizeState(SynchronizationState state, int requestId,
                                                        engine::CancellationToken token) override;

private:
    IProfileService& m_Service;
    // The last that was known to be the service's.
    std::string m_CachedNickname;
};

class ProfileServiceSynchronizerFactory : public IProfileSynchronizerFactory {
public:
    using DebugSettings = SynchronizerBase<>::DebugSettings;

    explicit ProfileServiceSynchronizerFactory(IProfileService& profileService,
                                               FuncFactory<Triggers> triggerFactory = {},
                                               FuncFactory<DebugSettings> settingsFactory = {})
        : m_ProfileService(profileService),
          m_TriggerFactory(std::move(triggerFactory)),
          m_SettingsFactory(std::move(settingsFactory)) {}

    ProfileSynchronizerPtr Create(const ProfilePtr& profile) override;

private:
    IProfileService& m_ProfileService;
    FuncFactory<Triggers> m_TriggerFactory;
    FuncFactory<DebugSettings> m_SettingsFactory;
};

}  // namespace profiles
