/*
 * Fills in the picture and language that stored profiles lack, then hands each changed profile to
 * the manager to be updated.
 */
#include "accounts/profiles/ProfileSettingsPatcher.h"

#include "accounts/profiles/ProfileAvatarBundle.h"
#include "accounts/profiles/ProfileExtensions.h"
#include "engine/core/Log.h"
#include "engine/graphics/Texture.h"
#include "framework/localization/LocaleManager.h"

namespace accounts {

using namespace engine;

void ProfileSettingsPatcher::Patch() {
    // Walks a copy of the list, so an update that changes the manager's own list can't upset the
    // loop.
    for (const profiles::ProfilePtr& profile : std::vector(m_ProfileManager.Profiles())) Patch(profile, Token());
}

Task<> ProfileSettingsPatcher::Patch(profiles::ProfilePtr profile, CancellationToken cancellationToken) {
    // Both are looked at before either is set: a complete profile costs no update, and a
    // half-filled one keeps the value it has.
    const bool lacksAvatar = GetAvatar(*profile).empty();
    const bool lacksCulture = GetCultureName(*profile).empty();
    if (!lacksAvatar && !lacksCulture) co_return;
    if (lacksAvatar) SetAvatar(*profile, m_AvatarBundle.GetRandomAvatar()->Name());
    if (lacksCulture) SetCulture(*profile, m_LocaleManager.DefaultLocaleUI().GetCultureInfo());
    Log::Info("===> Setting default values for profile " + profile->ToString());
    co_await m_ProfileManager.SynchronizedUpdate(profile, cancellationToken);
}

}  // namespace accounts
