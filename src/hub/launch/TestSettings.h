#pragma once

#include "engine/core/Secret.h"
#include "engine/scene/Component.h"
#include "hub/core/BackendSettings.h"
#include "hub/profiles/ProfileSystemInstaller.h"

namespace hub {

// How a tester wants the next start to be. Left alone, a start is like any other.
struct TestSettings {
    // With what the deployment says under "TestSettings".
    static TestSettings Load();

    // A tester has chosen what follows. Else only the analytics' key counts, if it is wanted.
    bool TestEnvironment = false;
    // Wipes what is saved.
    bool freshStart = false;
    bool useTestAnalytics = false;
    hub::BackendEnvironment backendEnvironment = BackendEnvironment::production;
    ProfileSystemInstaller::SyncMode profileSystemInstallationSyncMode = ProfileSystemInstaller::SyncMode::Synchronized;

    // The deployment's.
    engine::Secret amplitudeTestAPIKey;
    // The accounts that the offline hub finds on the device, as the maker's apps keep them.
    engine::Secret sharedLoginJsonUsersList;
    ENGINE_FIELDS(amplitudeTestAPIKey, sharedLoginJsonUsersList)
};

// Carries them from the screen where they are chosen to the installer, which takes it away.
struct TestStart : engine::Component {
    TestSettings settings;
};

}  // namespace hub
