#include "profiles/sync/ProfileServiceSynchronizer.h"

#include <fmt/core.h>

namespace profiles {

using namespace engine;
using enum SynchronizationState;

ProfileServiceSynchronizer::ProfileServiceSynchronizer(ProfilePtr profile, IProfileService& service, Triggers triggers,
                                                       DebugSettings debugSettings)
    : SynchronizerBase<IProfile>(std::move(profile), std::move(triggers), debugSettings),
      m_Service(service),
      m_CachedNickname(Entity()->Nickname()) {}

std::string ProfileServiceSynchronizer::ToString() const {
    return fmt::format("{}({})", ISynchronizer<>::ToString(), Entity()->Id());
}

Task<SynchronizationState> ProfileServiceSynchronizer::SynchronizeState(SynchronizationState, int,
                                                                        CancellationToken token) {
    const auto hasChangedHere = [this] { return Entity()->Nickname() != m_CachedNickname; };
    if (!hasChangedHere()) {
        const ProfilePtr remote = co_await m_Service.Get(Entity()->Id(), token);
        token.ThrowIfCancelled();
        if (!hasChangedHere()) {
            Entity()->SetNickname(remote->Nickname());
            m_CachedNickname = remote->Nickname();
        }
    }
    // Perhaps just now, while the service was being asked.
    if (hasChangedHere()) {
        const std::string sent = Entity()->Nickname();
        co_await m_Service.Update(Entity(), token);
        token.ThrowIfCancelled();
        m_CachedNickname = sent;
    }
    co_return Synchronized;
}

ProfileSynchronizerPtr ProfileServiceSynchronizerFactory::Create(const ProfilePtr& profile) {
    return std::make_shared<ProfileServiceSynchronizer>(profile, m_ProfileService, m_TriggerFactory.Create(),
                                                        m_SettingsFactory.Create());
}

}  // namespace profiles
