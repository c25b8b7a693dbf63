#pragma once

#include <optional>
#include <string>

#include "accounts/profiles/ProfileAvatarBundle.h"
#include "accounts/profiles/ProfileImportSettings.h"
#include "accounts/profiles/ProfileManagementController.h"
#include "accounts/sync/ProfileSyncStorageOnResume.h"
#include "accounts/sync/SynchronizeOnResumeTrigger.h"
#include "framework/core/StandaloneScriptableInstaller.h"
#include "profiles/sync/IProfileStateManager.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace accounts {

// Binds the list of profiles with all that stands behind it, and the profile sessions.
class ProfileManagerScriptableInstaller
    : public framework::StandaloneScriptableInstaller<profiles::ISyncProfileManager> {
public:
    void InstallBindings(engine::Container& container) const override;

    // One that the container has already is used in its place.
    ProfileAvatarBundle profileAvatarBundle;
    ProfileImportSettings profileImportSettings;
    ProfileManagementController::Settings profileManagementControllerSettings;

protected:
    virtual void InstallProfileManager(engine::Container& container) const = 0;
    virtual void InstallProfileSessionManager(engine::Container& container) const = 0;
};

// Profiles that live on this device alone.
class ProfileOfflineManagerInstaller : public ProfileManagerScriptableInstaller {
public:
    int profileCapacity = 20;

protected:
    void InstallProfileManager(engine::Container& container) const override;
    void InstallProfileSessionManager(engine::Container& container) const override;
};

// Profiles whose saves, language and picture follow them through the cloud, and whose names and classes are those of
// the user backend. In a development build without servers, a cloud in memory takes the real one's place.
class ProfileOnlineManagerInstaller : public ProfileManagerScriptableInstaller {
public:
    enum class BackendVersion { FrontEndProxy = 0, Sas = 1 };

    struct Settings {
        BackendVersion backendVersion = BackendVersion::FrontEndProxy;
        int profileCapacity = 20;
        std::string cloudStorageUri = "https://cloud.invalid";
        ENGINE_FIELDS(backendVersion, profileCapacity, cloudStorageUri)
    };

    // The triggers then act after 5 seconds, whatever their settings say.
    struct DebugSettings {
        bool debug = false;
        ENGINE_FIELDS(debug)
    };

    bool Debug() const { return debugSettings.debug; }

    Settings settings;
    DebugSettings debugSettings;
    SynchronizeOnResumeTrigger::Settings syncOnResumeTriggerSettings;
    ProfileSyncStorageOnResume::Settings syncStorageOnResumeTriggerSettings;

protected:
    void InstallProfileManager(engine::Container& container) const override;
    void InstallProfileSessionManager(engine::Container& container) const override;
    virtual void InstallProfileSynchronization(engine::Container& container) const;
    virtual void InstallSynchronizationTriggers(engine::Container& container) const;
};

// What the game brings along: how its saves are read and replaced.
class ProfileStateManagerScriptableInstaller
    : public framework::StandaloneScriptableInstaller<profiles::IProfileStateManagerFactory> {};

}  // namespace accounts
