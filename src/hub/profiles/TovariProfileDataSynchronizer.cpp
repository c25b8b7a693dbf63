#include "hub/profiles/TovariProfileDataSynchronizer.h"

#include "hub/profiles/ProfileExtensions.h"

namespace hub {

using namespace engine;
using namespace profiles;
using enum SynchronizationState;

TovariProfileDataSynchronizer::Data TovariProfileDataSynchronizer::Data::Of(IProfile& profile) {
    return {GetEmoteId(profile), GetBirthday(profile)};
}

TovariProfileDataSynchronizer::TovariProfileDataSynchronizer(ProfilePtr profile,
                                                             std::shared_ptr<IProfileService> service,
                                                             IProfileManager& profileManager, Triggers triggers,
                                                             DebugSettings debugSettings)
    : SynchronizerBase<IProfile>(std::move(profile), std::move(triggers), debugSettings),
      m_ProfileService(std::move(service)),
      m_ProfileManager(profileManager),
      m_Cached(Data::Of(*Entity())) {}

Task<SynchronizationState> TovariProfileDataSynchronizer::SynchronizeState(SynchronizationState state, int,
                                                                           CancellationToken token) {
    if (state == Faulted) state = Fault().ResumeState();
    try {
        if (!HasChangedHere()) co_await Pull(token);
        // Perhaps just now, while the service was being asked.
        if (HasChangedHere()) co_await Push(token);
    } catch (const Error&) {
        throw SynchronizationException(state, std::current_exception());
    }
    co_return Synchronized;
}

Task<> TovariProfileDataSynchronizer::Pull(CancellationToken token) {
    const ProfilePtr remote = co_await m_ProfileService->Get(Entity()->Id(), token);
    token.ThrowIfCancelled();
    if (HasChangedHere()) co_return;
    m_Cached = Data::Of(*remote);
    SetAvatar(*Entity(), m_Cached.emoteId);
    SetBirthday(*Entity(), m_Cached.birthday);
}

Task<> TovariProfileDataSynchronizer::Push(CancellationToken token) {
    const Data sent = Data::Of(*Entity());
    co_await m_ProfileService->Update(Entity(), token);
    token.ThrowIfCancelled();
    m_Cached = sent;
    if (m_ProfileManager.Contains(*Entity())) m_ProfileManager.Update(Entity());
}

ProfileSynchronizerPtr TovariProfileDataSynchronizerFactory::Create(const ProfilePtr& profile) {
    return std::make_shared<TovariProfileDataSynchronizer>(profile, m_ProfileService, m_ProfileManager,
                                                           m_TriggerFactory.Create(), m_SettingsFactory.Create());
}

}  // namespace hub
