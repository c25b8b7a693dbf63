#pragma once

#include "engine/core/Secret.h"
#include "engine/scene/Component.h"
#include "hub/core/BackendSettings.h"
#include "hub/profiles/ProfileSystemInstaller.h"

namespace hub {

// How a tester wants the next start to be. Left alone, a start is like any other.
struct TestSettings {
    // Whether there is a tester at all; without one, only the analytics key below counts.
    bool TestEnvironment = false;
    // Wipes what is saved.
    bool freshStart = false;
    bool useTestAnalytics = false;
    engine::Secret amplitudeTestAPIKey;
    hub::BackendEnvironment backendEnvironment = BackendEnvironment::production;
    ProfileSystemInstaller::SyncMode profileSystemInstallationSyncMode = ProfileSystemInstaller::SyncMode::Synchronized;
    // The shared accounts that the offline login knows, as the maker's apps keep them.
    engine::Secret sharedLoginJsonUsersList;
};

// Carries them from the screen where they are chosen to the hub's start, which takes it away.
struct TestStart : engine::Component {
    TestSettings settings;
};

}  // namespace hub
