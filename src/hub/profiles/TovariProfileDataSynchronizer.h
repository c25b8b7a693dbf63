#pragma once

#include <memory>
#include <string>
#include <vector>

#include "profiles/model/IProfileManager.h"
#include "profiles/sync/IProfileService.h"
#include "profiles/sync/ProfileSynchronizers.h"

namespace hub {

// Keeps a child's picture and birthday in step with the family service. What was changed here is sent, again if that
// fails; otherwise the service's values count, as they do the first time.
class TovariProfileDataSynchronizer : public profiles::SynchronizerBase<profiles::IProfile> {
public:
    TovariProfileDataSynchronizer(profiles::ProfilePtr profile, std::shared_ptr<profiles::IProfileService> service,
                                  profiles::IProfileManager& profileManager, profiles::Triggers triggers = {},
                                  DebugSettings debugSettings = {});

protected:
    engine::Task<profiles::SynchronizationState> SynchronizeState(profiles::SynchronizationState state, int requestId,
                                                                  engine::CancellationToken token) override;

private:
    struct Data {
        static Data Of(profiles::IProfile& profile);
        bool operator==(const Data&) const = default;

        std::string emoteId;
        std::vector<int> birthday;
    };

    bool HasChangedHere() const { return Data::Of(*Entity()) != m_Cached; }
    engine::Task<> Push(engine::CancellationToken token);
    engine::Task<> Pull(engine::CancellationToken token);

    std::shared_ptr<profiles::IProfileService> m_ProfileService;
    profiles::IProfileManager& m_ProfileManager;
    // The last that both sides had.
    Data m_Cached;
};

class TovariProfileDataSynchronizerFactory : public profiles::IProfileSynchronizerFactory {
public:
    using DebugSettings = profiles::SynchronizerBase<>::DebugSettings;

    TovariProfileDataSynchronizerFactory(std::shared_ptr<profiles::IProfileService> profileService,
                                         profiles::IProfileManager& profileManager,
                                         profiles::FuncFactory<profiles::Triggers> triggerFactory = {},
                                         profiles::FuncFactory<DebugSettings> settingsFactory = {})
        : m_ProfileService(std::move(profileService)),
          m_ProfileManager(profileManager),
          m_TriggerFactory(std::move(triggerFactory)),
          m_SettingsFactory(std::move(settingsFactory)) {}

    profiles::ProfileSynchronizerPtr Create(const profiles::ProfilePtr& profile) override;

private:
    std::shared_ptr<profiles::IProfileService> m_ProfileService;
    profiles::IProfileManager& m_ProfileManager;
    profiles::FuncFactory<profiles::Triggers> m_TriggerFactory;
    profiles::FuncFactory<DebugSettings> m_SettingsFactory;
};

}  // namespace hub
