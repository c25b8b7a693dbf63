/*
 * Binds the factory that makes the game's profile state managers with their save path, under its
 * interface, and the listener that brings newer saves in at the menus.
 */
#include "shell/hosts/ProfileStateManagerInstaller.h"

#include "profiles/game/ProfileStateManager.h"
#include "shell/hosts/NewerSaveInMenus.h"
#include "shell/root/StorageUtility.h"

namespace shell {

using profiles::ProfileStateManager;

void ProfileStateManagerInstaller::InstallBindings(engine::Container& container) const {
    container
        .Bind<ProfileStateManager::Factory>(
            ProfileStateManager::Factory::SavePathOf(&StorageUtility::GetProfileSavePath))
        .OnlyAs<profiles::IProfileStateManagerFactory>();
    container.Bind<NewerSaveInMenus>();
}

}  // namespace shell
