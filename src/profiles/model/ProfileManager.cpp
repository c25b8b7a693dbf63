#include "profiles/model/ProfileManager.h"

#include <algorithm>

#include "engine/core/ScopeExit.h"

namespace profiles {
namespace {

using namespace engine;

constexpr int kFirstCapacity = 4;

const framework::StoredType<ProfileManagerState> storedType{"ProfileManagerState", "Tovari.Profiles.Storage"};

}  // namespace

ProfileManager::ProfileManager(std::vector<ProfilePtr> profiles) : m_Profiles(std::move(profiles)) {
    GrowToFit();
}

Stream<ProfileManagerStatePtr> ProfileManager::States() {
    return Stream<ProfileManagerStatePtr>::Create([this](Observer<ProfileManagerStatePtr> observer) {
        Subscription listening = m_Changes.Subscribe([this, observer](const ProfileManagerStatePtr& state) {
            if (state == m_LastAnnounced) observer.Next(state);
        });
        observer.Next(GetState());
        return listening;
    });
}

ProfilePtr ProfileManager::Get(std::string_view id) const {
    const auto found = std::ranges::find(m_Profiles, id, &IProfile::Id);
    return found != m_Profiles.end() ? *found : nullptr;
}

ProfileManagerStatePtr ProfileManager::GetState() {
    auto state = std::make_shared<ProfileManagerState>();
    state->current = m_Current;
    for (const ProfilePtr& profile : m_Profiles) {
        state->profiles.push_back(std::make_shared<Profile>(profile->Id(), profile->Nickname(), profile->Metadata()));
    }
    return state;
}

void ProfileManager::Add(ProfilePtr profile) {
    Append(profile);
    NotifyObservers();
}

void ProfileManager::AddMissing(const std::vector<ProfilePtr>& profiles) {
    const int before = Count();
    // Also when the list is full halfway: those who were added stay.
    const ScopeExit notifying{[&] {
        if (Count() != before) NotifyObservers();
    }};
    for (const ProfilePtr& profile : profiles) {
        if (!Contains(*profile)) Append(profile);
    }
}

void ProfileManager::SetCurrent(ProfilePtr profile) {
    if (!Contains(*profile)) throw ProfileException(*profile, "{0} not added");
    if (std::exchange(m_Current, profile->Id()) != profile->Id()) Announce(m_OnSelected, profile);
}

void ProfileManager::Update(ProfilePtr profile) {
    if (!Contains(*profile)) throw ProfileException(*profile, "{0} not added");
    Announce(m_OnUpdated, profile);
}

void ProfileManager::Remove(ProfilePtr profile) {
    const auto found = std::ranges::find(m_Profiles, profile->Id(), &IProfile::Id);
    if (found == m_Profiles.end()) throw ProfileException(*profile, "{0} has not been added");
    m_Profiles.erase(found);
    Announce(m_OnRemoved, profile);
}

void ProfileManager::Clear() {
    m_Profiles.clear();
    m_Current.clear();
    NotifyObservers();
}

void ProfileManager::SetState(ProfileManagerStatePtr state) {
    m_Profiles.assign(state->profiles.begin(), state->profiles.end());
    std::erase(m_Profiles, nullptr);
    m_Current = state->current;
    GrowToFit();
}

void ProfileManager::Append(const ProfilePtr& profile) {
    if (Count() >= m_Capacity) throw ProfileException(*profile, "{0} would provoke an excess of capacity");
    if (Contains(*profile)) throw ProfileException(*profile, "{0} has already been added");
    m_Profiles.push_back(profile);
    m_OnAdded(profile);
}

void ProfileManager::GrowToFit() {
    while (m_Capacity < Count()) m_Capacity = m_Capacity > 0 ? 2 * m_Capacity : kFirstCapacity;
}

void ProfileManager::Announce(const ProfileEvent& event, const ProfilePtr& profile) {
    event(profile);
    NotifyObservers();
}

void ProfileManager::NotifyObservers() {
    if (!m_Changes.HasListeners()) return;
    // A share of its own, since an observer that changes the list replaces the member.
    const ProfileManagerStatePtr state = m_LastAnnounced = GetState();
    m_Changes.Next(state);
}

}  // namespace profiles
