/*
 * Sets up the container of a profile's context, and the services behind it.
 * ProfileSessionInstaller settles on a profile, makes sure that a session exists, and then binds
 * both. The Mono installer wraps it: the avatar bundle goes in before, the lender for the reset
 * command after. The remaining installers bind the profile list, its storage and the settings
 * patcher.
 */
#include "accounts/sessions/ProfileSessionInstallers.h"

#include "accounts/base/BindShared.h"
#include "accounts/profiles/ProfileAvatarBundle.h"
#include "accounts/profiles/ProfileExtensions.h"
#include "accounts/profiles/ProfileManagerStorer.h"
#include "accounts/profiles/ProfileSettingsPatcher.h"
#include "engine/core/Log.h"
#include "engine/graphics/Texture.h"
#include "profiles/model/ProfileManager.h"
#include "profiles/sessions/ProfileSessionManager.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace accounts {

using namespace engine;
using namespace profiles;

namespace {

ProfilePtr NewLocalProfile(const ProfileAvatarBundle& avatarBundle) {
    // The id is fixed, so each profile made here has the same one, "auto"; only the avatar varies.
    const auto profile = std::make_shared<Profile>("auto", "Auto");
    AddLocalGroup(*profile);
    SetAvatar(*profile, avatarBundle.GetRandomAvatar()->Name());
    return profile;
}

// The session that will outlast the context must not hold an object of the context.
ProfilePtr Shared(const IProfile& bound, const IProfileManager& profiles) {
    // The listed profile with the same id is preferred, so that session and list share one object.
    // Failing that, a copy is made from the id, nickname and metadata.
    const ProfilePtr listed = profiles.Get(bound.Id());
    return listed ? listed : std::make_shared<Profile>(bound.Id(), bound.Nickname(), bound.Metadata());
}

ProfilePtr Choose(Container& container, const IProfileSessionManager& sessions) {
    const auto& profiles = container.Resolve<ISyncProfileManager>();
    // The first match wins: bound profile, then the one playing, then the current one. With A
    // bound and B playing, A is returned.
    if (const auto* bound = container.TryResolve<IProfile>()) return Shared(*bound, profiles);
    if (const ProfileSessionPtr playing = sessions.GetCurrent()) return playing->Profile();
    if (const ProfilePtr current = profiles.Current()) return current;
    // The avatar bundle is resolved only here, so a container without one will do as long as an
    // earlier choice is found.
    return NewLocalProfile(container.Resolve<ProfileAvatarBundle>());
}

// Lends the command the services of its container, while they are there.
class ProfileContextLender : public IInitializable, public IDisposable {
public:
    ProfileContextLender(ResetProgressionCommand& command, Container& container)
        : m_Command(command), m_Container(container) {}

    void Initialize() override { m_Command.Enter(m_Container); }
    // Passes its own container, so the command can tell whether a later context has taken over: if
    // B entered after A, A's leaving doesn't take B away.
    void Dispose() override { m_Command.Leave(m_Container); }

private:
    ResetProgressionCommand& m_Command;
    Container& m_Container;
};

}  // namespace

void ProfileSessionInstaller::InstallBindings(Container& container) const {
    Log::Info("Installing profile context");
    auto& sessions = container.Resolve<IProfileSessionManager>();
    const ProfilePtr profile = Choose(container, sessions);
    // A session under way is left alone, so loading a context during play doesn't set it up a
    // second time.
    if (!sessions.GetCurrent()) sessions.GetOrCreate(profile)->Setup();
    // An IProfile that is bound already stays; a second binding is avoided.
    if (!container.Has<IProfile>()) container.BindInstance(profile);
    // Read again, since the session may have been created just above.
    BindShared(container, sessions.GetCurrent());
}

void ProfileSessionMonoInstaller::InstallBindings(Container& container) const {
    // Has to precede the session installer, which may need the bundle to give a new profile its
    // avatar. One already in the container is kept.
    if (profileAvatarBundle && !container.Has<ProfileAvatarBundle>()) {
        container.BindInstance(std::make_shared<ProfileAvatarBundle>(*profileAvatarBundle));
    }
    ProfileSessionInstaller().InstallBindings(container);
    if (resetProgressionCommand) {
        container.BindInstance(std::make_shared<ProfileContextLender>(*resetProgressionCommand, container));
    }
}

void ProfileManagerInstaller::InstallBindings(Container& container) const {
    // Settings in the container replace the defaults as a whole. Without them, the list holds up
    // to 20 profiles and is stored.
    const Settings* const bound = container.TryResolve<Settings>();
    const Settings settings = bound ? *bound : Settings();
    container.Bind<ProfileManager>(settings.profileCapacity)
        .As<IProfileManager, framework::IStateable<ProfileManagerState>>();
    if (settings.storageEnabled) container.Bind<ProfileManagerStorer>();
}

void ProfileAvatarPatcherInstaller::InstallBindings(Container& container) const {
    container.Bind<ProfileSettingsPatcher>();
}

}  // namespace accounts
