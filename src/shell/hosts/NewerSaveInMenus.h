#pragma once

#include <string>

#include "engine/container/Lifecycle.h"
#include "framework/views/SpinnerView.h"
#include "profiles/sessions/ProfileSessionManager.h"
#include "profiles/sync/SynchronizerManager.h"

namespace shell {

// The game refuses a newer save from another device while its child plays. At the next menu this brings the save in,
// and the game reloads with it, before the child goes on with one that can't be kept.
class NewerSaveInMenus : public engine::Owner, public engine::IInitializable {
public:
    NewerSaveInMenus(profiles::ISynchronizerManager<profiles::IProfile>& synchronizers,
                     profiles::IProfileSessionManager& sessions, framework::SpinnerView& spinner)
        : m_Synchronizers(synchronizers), m_Sessions(sessions), m_Spinner(spinner) {}
    ~NewerSaveInMenus() override { End(); }

    void Initialize() override;

private:
    engine::Task<> BringIn();

    profiles::ISynchronizerManager<profiles::IProfile>& m_Synchronizers;
    profiles::IProfileSessionManager& m_Sessions;
    engine::Ref<framework::SpinnerView> m_Spinner;
};

}  // namespace shell
