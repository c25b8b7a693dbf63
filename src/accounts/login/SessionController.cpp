#include "accounts/login/SessionController.h"

#include "engine/core/Log.h"

namespace accounts {

using namespace engine;

void RemoveAllKeepingSaves(profiles::ISyncProfileManager& profileManager) {
    for (const profiles::ProfilePtr& profile : std::vector(profileManager.Profiles())) {
        profileManager.RemoveKeepingSave(profile);
    }
    profileManager.ClearKeepingSaves();
}

void CleanUnwantedProfiles(profiles::ISyncProfileManager& profileManager) {
    if (profileManager.Count() == 0) return;
    Log::Warning("Cleaning unwanted profiles before logging in");
    RemoveAllKeepingSaves(profileManager);
}

}  // namespace accounts
