#pragma once

#include <memory>

#include "accounts/sessions/ResetProgressionCommand.h"
#include "engine/core/Record.h"
#include "engine/scene/Component.h"

namespace accounts {

class ProfileAvatarBundle;

// Binds the IProfile and the IProfileSession of a profile's context. The child is the one that the container knows
// already, else the one who plays, else the current one. Without any, it is a new child that no list holds, so that a
// game scene can be started by itself.
struct ProfileSessionInstaller {
    void InstallBindings(engine::Container& container) const;
};

// The same, with what else the context needs. Both may be none.
struct ProfileSessionMonoInstaller {
    void InstallBindings(engine::Container& container) const;

    std::shared_ptr<const ProfileAvatarBundle> profileAvatarBundle;
    // It outlives the context, which lends it its services.
    ResetProgressionCommand* resetProgressionCommand = nullptr;
};

// A plain list of profiles, for a host without any synchronisation.
struct ProfileManagerInstaller {
    struct Settings {
        bool storageEnabled = true;
        int profileCapacity = 20;
        ENGINE_FIELDS(storageEnabled, profileCapacity)
    };

    void InstallBindings(engine::Container& container) const;
};

// Binds the ProfileSettingsPatcher.
struct ProfileAvatarPatcherInstaller {
    void InstallBindings(engine::Container& container) const;
};

}  // namespace accounts
