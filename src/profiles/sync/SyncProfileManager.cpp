#include "profiles/sync/SyncProfileManager.h"

#include <set>

#include "engine/tasks/Combine.h"
#include "profiles/sync/AsyncTaskExtensions.h"
#include "profiles/sync/ProfileSynchronizers.h"

namespace profiles {
namespace {

using namespace engine;

std::vector<ProfilePtr> Without(std::vector<ProfilePtr> profiles, const std::vector<ProfilePtr>& others) {
    std::set<std::string_view> ids;
    for (const ProfilePtr& other : others) ids.insert(other->Id());
    std::erase_if(profiles, [&](const ProfilePtr& profile) { return ids.contains(profile->Id()); });
    return profiles;
}

// None for one who isn't listed.
std::string StoredForm(const ProfilePtr& listed) {
    return listed ? ToJsonText(Profile(listed->Id(), listed->Nickname(), listed->Metadata())) : "";
}

}  // namespace

void SyncProfileManager::Remove(ProfilePtr profile) {
    m_SynchronizerManager.Remove(*profile);
    m_Manager.Remove(std::move(profile));
}

void SyncProfileManager::Clear() {
    for (const ProfilePtr& profile : std::vector(Profiles())) m_SynchronizerManager.Remove(*profile);
    m_Manager.Clear();
}

void SyncProfileManager::RemoveKeepingSave(ProfilePtr profile) {
    m_SynchronizerManager.Stop(*profile);
    m_Manager.Remove(std::move(profile));
}

void SyncProfileManager::ClearKeepingSaves() {
    for (const ProfilePtr& profile : std::vector(Profiles())) m_SynchronizerManager.Stop(*profile);
    m_Manager.Clear();
}

Task<std::vector<ProfilePtr>> SyncProfileManager::Synchronize(CancellationToken token, ErrorFilter ignore) {
    const std::vector<ProfilePtr> remote = co_await m_Service.GetProfiles(token);
    co_await ForEach(Without(Profiles(), remote), &SyncProfileManager::RemoveDeparted, ignore, token);
    AddMissing(remote);
    co_await ForEach(Profiles(), &SyncProfileManager::Synchronize, ignore, token);
    co_return remote;
}

Task<ProfilePtr> SyncProfileManager::Synchronize(ProfilePtr profile, CancellationToken token) {
    const ProfileSynchronizerPtr synchronizer = m_SynchronizerManager.GetOrCreate(profile);
    const std::string before = StoredForm(Get(profile->Id()));
    const Task<SynchronizationState> answer = synchronizer->Synchronize(token);
    co_await WhenSettled({answer});
    // A name or a picture from elsewhere goes into the stored list, also if the rest has failed: the next start may
    // find no server to ask.
    if (const ProfilePtr listed = Get(profile->Id()); StoredForm(listed) != before && listed) Update(listed);
    if (answer.Result() == SynchronizationState::Faulted) {
        throw ProfileSynchronizationException(profile, synchronizer->Fault().Error());
    }
    co_return profile;
}

Task<ProfilePtr> SyncProfileManager::SynchronizedCreate(std::string nickname, CancellationToken token) {
    const ProfilePtr profile = co_await m_Service.Create(std::move(nickname), token);
    Add(profile);
    co_return profile;
}

Task<ProfilePtr> SyncProfileManager::SynchronizedDelete(ProfilePtr profile, CancellationToken token) {
    if (!Contains(*profile)) throw ArgumentError("Profile " + profile->ToString() + " is unknown");
    co_await m_Service.Delete(profile, token);
    Remove(profile);
    co_return profile;
}

// Each try comes with a new object of the same id. A synchroniser left from another try would fill and watch the
// old one.
Task<ProfilePtr> SyncProfileManager::SynchronizedAdd(ProfilePtr profile, CancellationToken token) {
    const auto heldForAnUnlistedOne = [&]() -> ProfileSynchronizerPtr {
        const ProfileSynchronizerPtr held = m_SynchronizerManager.TryGet(*profile);
        return held && held->Entity() != Get(profile->Id()) ? held : nullptr;
    };
    if (const auto held = heldForAnUnlistedOne(); held && held->Entity() != profile)
        m_SynchronizerManager.Stop(*profile);
    try {
        co_await Synchronize(profile, token);
        Add(profile);
    } catch (...) {
        // One that is at work has been taken over by a newer try.
        if (const auto held = heldForAnUnlistedOne(); held && !held->IsSynchronizing())
            m_SynchronizerManager.Stop(*profile);
        throw;
    }
    co_return profile;
}

Task<ProfilePtr> SyncProfileManager::SynchronizedAddAndSelect(ProfilePtr profile, CancellationToken token) {
    co_await SynchronizedAdd(profile, token);
    SetCurrent(profile);
    co_return profile;
}

Task<ProfilePtr> SyncProfileManager::SynchronizedRemove(ProfilePtr profile, CancellationToken token) {
    // The game may save while the answer is on its way.
    constexpr int kMostRounds = 3;
    for (int round = 0; round < kMostRounds; ++round) {
        co_await Synchronize(profile, token);
        const ProfileSynchronizerPtr synchronizer = m_SynchronizerManager.TryGet(*profile);
        if (synchronizer && synchronizer->HasChangedSinceInStep()) continue;
        Remove(profile);
        co_return profile;
    }
    throw ProfileSynchronizationException(profile, AsExceptionPtr(ProfileException(*profile, "{0} keeps changing")));
}

Task<ProfilePtr> SyncProfileManager::SynchronizedUpdate(ProfilePtr profile, CancellationToken token) {
    profile->InternalUpdate();
    co_await Synchronize(profile, token);
    Update(profile);
    co_return profile;
}

Task<ProfilePtr> SyncProfileManager::SynchronizedChange(ProfilePtr profile, Change change, CancellationToken token) {
    if (m_SynchronizerManager.GetOrCreate(profile)->State() != SynchronizationState::Synchronized) {
        co_await Synchronize(profile, token);
    }
    change(*profile);
    co_return co_await SynchronizedUpdate(profile, token);
}

// Over a copy of the list, which may change during the wait, and in `ignore`.
Task<> SyncProfileManager::ForEach(std::vector<ProfilePtr> profiles, Step step, ErrorFilter ignore,
                                   CancellationToken token) {
    token.ThrowIfCancelled();
    std::vector<ProfileTask> tasks;
    for (const ProfilePtr& profile : profiles) tasks.push_back((this->*step)(profile, token));
    const auto outcomes = co_await WhenAllOrException(std::move(tasks));
    token.ThrowIfCancelled();
    for (std::size_t i = 0; i < profiles.size(); ++i) {
        // A newer request for the same child has taken over, as when the child starts to play meanwhile.
        if (ErrorAs<OperationCancelled>(outcomes[i].Exception)) continue;
        if (outcomes[i].IsSuccess() || (ignore && ignore(profiles[i], outcomes[i].Exception))) continue;
        throw ProfileSynchronizationException(profiles[i], outcomes[i].Exception);
    }
}

// The service no longer lists it, so it is no surprise when the service doesn't know it either. The save may hold what
// the cloud hasn't got, and stays for the case that the service has only lost its data for a while.
Task<ProfilePtr> SyncProfileManager::RemoveDeparted(ProfilePtr profile, CancellationToken token) {
    try {
        co_return co_await SynchronizedRemove(profile, token);
    } catch (const Error&) {
        if (!m_Service.IsUnknownProfile(std::current_exception())) throw;
    }
    RemoveKeepingSave(profile);
    co_return profile;
}

}  // namespace profiles
