#pragma once

#include <memory>
#include <string>

#include "framework/core/CommandAssets.h"
#include "framework/persistence/IDataStorage.h"
#include "hub/core/Session.h"
#include "hub/login/ILoginAccessController.h"
#include "profiles/model/ProfileManager.h"
#include "profiles/sync/IProfileStateManager.h"
#include "profiles/sync/ProfileSynchronizers.h"

namespace profiles {
class IProfileService;
class IProfileSessionManager;
class ISyncProfileManager;
}  // namespace profiles

namespace hub {

class TovariFamilyManager;
struct TovariFamilyProductSettings;

// Builds everything that keeps a family's children and their saves, once, and hands it to the manager. The game says
// what a save is.
class ProfileSystemInstaller {
public:
    using Command = std::shared_ptr<framework::ICommand>;

    // Local keeps everything on this device.
    enum class SyncMode { Synchronized, Local };

    struct Settings {
        int capacity = 10;
        SyncMode syncMode = SyncMode::Local;
        std::string profileManagerStorageKey = "Profiles";
        ENGINE_FIELDS(capacity, syncMode, profileManagerStorageKey)
    };

    virtual ~ProfileSystemInstaller() = default;

    // What it is given must outlive the manager's services.
    void Install(TovariFamilyManager& manager, framework::IDataStorage& storage, IUserIdProvider& userIdProvider,
                 IAuthenticatorProvider& authenticatorProvider, TovariFamilyProductSettings& productSettings,
                 BackendSettings& backendSettings);

    Settings settings;
    // What starts, leaves and reloads the game for a child. Only the last may be none.
    Command startProfile;
    Command quitProfile;
    Command reloadProfile;
    Command tearDownProfile;

protected:
    // Asked more than once, it answers the same one.
    virtual std::shared_ptr<profiles::IProfileStateManagerFactory> ResolveProfileStateManagerFactory() = 0;
    // New ones for each child.
    virtual profiles::Triggers ResolveProfileStateSynchronizerTriggers() { return {}; }

    const std::shared_ptr<profiles::IProfileSessionManager>& ResolveProfileSessionManager();
    TovariFamilyManager& Manager() const { return *m_Manager; }

private:
    const std::shared_ptr<profiles::ProfileManager>& ResolveProfileManager();

    TovariFamilyManager* m_Manager = nullptr;
    std::shared_ptr<profiles::ProfileManager> m_ProfileManager;
    std::shared_ptr<profiles::IProfileSessionManager> m_ProfileSessionManager;
};

}  // namespace hub
