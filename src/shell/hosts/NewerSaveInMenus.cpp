/*
 * Waits for one of the game's menus to load, then restores a refused newer save and has the
 * session reloaded with it.
 */
#include "shell/hosts/NewerSaveInMenus.h"

#include "engine/scene/Scenes.h"
#include "profiles/sync/RestoreNewerVersion.h"
#include "shell/hosts/StatusOverGame.h"

namespace shell {

using namespace engine;

void NewerSaveInMenus::Initialize() {
    Scenes::SceneLoaded().Add(*this, [this](const std::string& name) {
        if (IsGameMenu(name)) BringIn();
    });
}

Task<> NewerSaveInMenus::BringIn() {
    const profiles::ProfileSessionPtr session = m_Sessions.GetCurrent();
    // While nobody plays there is no profile to look up, so this stays null and the check below
    // ends the work.
    const auto synchronizer = session ? m_Synchronizers.TryGet(*session->Profile()) : nullptr;
    if (!synchronizer || !profiles::HasRefusedNewerVersion(*synchronizer)) co_return;

    constexpr float kPatience = 5;
    CancellationSource patience;
    patience.CancelAfter(kPatience);
    // Shared with the reload callback, which takes the spinner down before the session reloads.
    const auto spinner = std::make_shared<Subscription>(m_Spinner->ShowFor(this));
    const auto reload = [spinner](profiles::ProfileSessionPtr playing) {
        spinner->Cancel();
        return profiles::ReloadSession(playing);
    };
    co_await profiles::RestoreNewerVersion("NewerSaveInMenus", synchronizer.get(), session, patience.Token(), reload);
}

}  // namespace shell
