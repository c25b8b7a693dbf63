#include "hub/profiles/ProfileManagerStorer.h"

#include "engine/core/Log.h"
#include "hub/core/ProfileAutoStateTransferor.h"
#include "profiles/model/ProfileManager.h"

namespace hub {

using namespace engine;
using profiles::ProfileManagerState;

void ProfileManagerStorer::Initialize() {
    Load();
    m_Subscription =
        m_Manager.States().Subscribe([this](const profiles::ProfileManagerStatePtr& state) { Save(*state); });
}

void ProfileManagerStorer::Load() {
    if (!m_Storage.HasKey(m_StorageKey)) return;
    const std::string text = m_Storage.GetString(m_StorageKey, "");
    const auto state = std::make_shared<ProfileManagerState>();
    try {
        *state = FromJsonText<ProfileManagerState>(text);
    } catch (const FormatError& error) {
        Log::Error(fmt::format("The list of children can't be read, and starts empty: {}", error.what()));
        m_Storage.SetString(m_StorageKey + ".bad", text);
    }
    m_Manager.SetState(state);
}

void ProfileManagerStorer::Save(const ProfileManagerState& state) {
    m_Storage.SetString(m_StorageKey, ToJsonText(state));
    if (!HadChild(m_Storage)) m_Storage.SetString(kHadChildKey, state.profiles.empty() ? "no" : "yes");
}

std::vector<profiles::ProfilePtr> StoredChildren(const std::string& key, framework::IDataStorage& storage) {
    profiles::ProfileManager children;
    ProfileManagerStorer(key, children, storage).Load();
    return children.Profiles();
}

}  // namespace hub
