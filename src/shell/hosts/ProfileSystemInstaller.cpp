/*
 * Gives the family hub's profile system the factory for the game's saves and the two triggers that
 * have them synchronized.
 */
#include "shell/hosts/ProfileSystemInstaller.h"

#include "framework/views/SpinnerView.h"
#include "hub/core/TovariFamilyManager.h"
#include "profiles/game/ProfileStateManager.h"
#include "shell/root/StorageUtility.h"

namespace shell {

std::shared_ptr<profiles::IProfileStateManagerFactory> ProfileSystemInstaller::ResolveProfileStateManagerFactory() {
    // Made at the first call and kept, so that later callers share the same factory.
    if (!m_Factory) {
        m_Factory = std::make_shared<profiles::ProfileStateManager::Factory>(
            &StorageUtility::GetSavePathAtHome, *ResolveProfileSessionManager(), *m_DataStorageManager, m_Serializor);
    }
    return m_Factory;
}

profiles::Triggers ProfileSystemInstaller::ResolveProfileStateSynchronizerTriggers() {
    // Both triggers get this one session manager, so they follow the same child.
    profiles::IProfileSessionManager& sessions = *ResolveProfileSessionManager();
    return {std::make_shared<hub::ProfileSyncStorageOnStateChanged>(sessions),
            std::make_shared<hub::ProfileSyncStorageOnResume>(Manager().Spinner, sessions,
                                                              syncStorageOnResumeTriggerSettings)};
}

}  // namespace shell
