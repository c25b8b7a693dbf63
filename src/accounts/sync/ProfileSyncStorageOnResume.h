#pragma once

#include "engine/core/Record.h"
#include "framework/core/ApplicationEventManager.h"
#include "framework/views/SpinnerView.h"
#include "profiles/sessions/ProfileSessionManager.h"
#include "profiles/sync/RestoreNewerVersion.h"
#include "profiles/sync/SynchronizationTrigger.h"

namespace accounts {

// When a child comes back to the game after a few seconds away, it looks for a newer save from another device. The
// game refuses such a save while it is being played, so the play is paused for it, and the game reloads with it.
class ProfileSyncStorageOnResume : public profiles::SynchronizationTrigger<profiles::SynchronizerOfProfile>,
                                   public framework::IApplicationResumeHandler {
public:
    struct Settings {
        // In seconds.
        int inactivityTimeBeforeTrigger = 5;
        ENGINE_FIELDS(inactivityTimeBeforeTrigger)
    };

    // `settings` may be none.
    ProfileSyncStorageOnResume(framework::IApplicationEventManager& applicationEventManager,
                               framework::SpinnerView& spinnerView, profiles::IProfileSessionManager& profileSession,
                               const Settings* settings)
        : m_ApplicationEventManager(applicationEventManager),
          m_SpinnerView(spinnerView),
          m_ProfileSession(profileSession),
          m_Settings(settings ? *settings : Settings()) {}

    void OnApplicationResume(std::chrono::duration<double> inactivity) override;
    // See HasRefusedNewerVersion.
    bool IsSolvableConflict() const { return profiles::HasRefusedNewerVersion(*Synchronizer()); }

protected:
    void Initialize() override { m_ApplicationEventManager.Add(*this); }
    void Dispose() override { m_ApplicationEventManager.Remove(*this); }

private:
    engine::Task<> CheckConflicts();
    engine::Task<> Check();
    engine::Task<> LookForNewerVersion(engine::CancellationToken token);
    void ShowSpinner(bool visible);

    framework::IApplicationEventManager& m_ApplicationEventManager;
    engine::Ref<framework::SpinnerView> m_SpinnerView;
    profiles::IProfileSessionManager& m_ProfileSession;
    Settings m_Settings;
};

}  // namespace accounts
