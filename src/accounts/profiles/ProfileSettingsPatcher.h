#pragma once

#include "engine/container/Lifecycle.h"
#include "engine/tasks/Task.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace framework {
class LocaleManager;
}

namespace accounts {

class ProfileAvatarBundle;

// Gives each profile that lacks them a random picture and the default language, when the container starts.
// Bind it after the ProfileManagerStorer, which loads the profiles. A profile that can't be synchronised keeps its
// new values in memory, and the others go on.
class ProfileSettingsPatcher : public engine::Owner, public engine::IInitializable {
public:
    ProfileSettingsPatcher(profiles::ISyncProfileManager& profileManager, const ProfileAvatarBundle& avatarBundle,
                           framework::LocaleManager& localeManager)
        : m_ProfileManager(profileManager), m_AvatarBundle(avatarBundle), m_LocaleManager(localeManager) {}
    ~ProfileSettingsPatcher() override { End(); }

    void Initialize() override { Patch(); }
    void Patch();
    engine::Task<> Patch(profiles::ProfilePtr profile, engine::CancellationToken cancellationToken);

private:
    profiles::ISyncProfileManager& m_ProfileManager;
    const ProfileAvatarBundle& m_AvatarBundle;
    framework::LocaleManager& m_LocaleManager;
};

}  // namespace accounts
