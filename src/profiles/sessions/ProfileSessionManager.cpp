#include "profiles/sessions/ProfileSessionManager.h"

namespace profiles {
namespace {

using namespace engine;

// Holds the session: a logout removes the profile while its quit is still under way.
Task<PlaySessionPtr> QuitToTheEnd(ProfileSessionPtr session) {
    co_return co_await session->Quit();
}

}  // namespace

ProfileSessionPtr IProfileSessionManager::GetCurrent() const {
    for (const ProfileSessionPtr& session : Sessions()) {
        if (session->IsPlaying()) return session;
    }
    return nullptr;
}

bool IProfileSessionManager::IsPlaying(const IProfile& profile) const {
    const ProfileSessionPtr session = TryGet(profile);
    return session && session->IsPlaying();
}

ProfileSessionPtr IProfileSessionManager::GetOrCreate(const ProfilePtr& profile) {
    const ProfileSessionPtr session = TryGet(*profile);
    return session ? session : Create(profile);
}

Task<PlaySessionPtr> IProfileSessionManager::Quit(const ProfilePtr& profile) {
    return QuitToTheEnd(GetOrCreate(profile));
}

ProfileSessionManager::ProfileSessionManager(IProfileManager& profileManager) : m_ProfileManager(profileManager) {
    profileManager.onAdded().Add(*this, [this](const ProfilePtr& profile) { GetOrCreate(profile); });
    profileManager.onRemoved().Add(*this, [this](const ProfilePtr& profile) {
        if (TryGet(*profile)) Remove(*profile);
    });
}

std::vector<ProfileSessionPtr> ProfileSessionManager::Sessions() const {
    std::vector<ProfileSessionPtr> sessions;
    for (const auto& [id, session] : m_Map) sessions.push_back(session);
    return sessions;
}

ProfileSessionPtr ProfileSessionManager::TryGet(const IProfile& profile) const {
    const auto found = m_Map.find(profile.Id());
    return found != m_Map.end() ? found->second : nullptr;
}

void ProfileSessionManager::Initialize() {
    for (const ProfilePtr& profile : m_ProfileManager.Profiles()) GetOrCreate(profile);
}

ProfileSessionPtr ProfileSessionManager::Create(const ProfilePtr& profile) {
    if (TryGet(*profile)) throw InvalidOperationError(profile->ToString() + " already added");
    return m_Map.emplace(profile->Id(), CreateProfileContext(profile)).first->second;
}

Task<PlaySessionPtr> ProfileSessionManager::Start(ProfilePtr profile) {
    co_await TearDownAll();
    const ProfileSessionPtr session = GetOrCreate(profile);
    co_return co_await session->Start();
}

Task<> ProfileSessionManager::TearDownAll() {
    for (const ProfileSessionPtr& session : Sessions()) co_await session->TearDown();
}

void ProfileSessionManager::Remove(const IProfile& profile) {
    // Taken out before it goes, since those who wait for its tasks may come back here.
    const auto removed = m_Map.extract(profile.Id());
    if (!removed) throw InvalidOperationError(profile.ToString() + " not added");
}

void ProfileSessionManager::Dispose() {
    End();
    std::exchange(m_Map, {}).clear();
}

}  // namespace profiles
