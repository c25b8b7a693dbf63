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

Task<SynchronizationState> ProfileServiceSynchronizer::SynchronizeState(SynchronizationState state, int,
                                                                        CancellationToken token) {
    if (state == Faulted) state = Fault().ResumeState();
    if (state == Synchronized && Entity()->Nickname() != m_CachedNickname) {
        co_await m_Service.Update(Entity(), token);
        token.ThrowIfCancelled();
    } else {
        const ProfilePtr remote = co_await m_Service.Get(Entity()->Id(), token);
        token.ThrowIfCancelled();
        Entity()->SetNickname(remote->Nickname());
    }
    m_CachedNickname = Entity()->Nickname();
    co_return Synchronized;
}

ProfileSynchronizerPtr ProfileServiceSynchronizerFactory::Create(const ProfilePtr& profile) {
    return std::make_shared<ProfileServiceSynchronizer>(profile, m_ProfileService, m_TriggerFactory.Create(),
                                                        m_SettingsFactory.Create());
}

}  // namespace profiles
