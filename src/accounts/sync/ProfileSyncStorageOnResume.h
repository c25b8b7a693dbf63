#pragma once

#include "framework/core/ApplicationEventManager.h"
#include "framework/views/SpinnerView.h"
#include "profiles/sessions/ProfileSessionManager.h"
#include "profiles/sync/SynchronizationTrigger.h"

namespace accounts {

// When a child comes back to the game after a few seconds away, it looks for a newer save from another device. The
// game refuses such a save while it is being played, so the play is paused for it, and the game reloads with it.
class ProfileSyncStorageOnResume : public profiles::SynchronizationTrigger<profiles::ISynchronizer<profiles::IProfile>>,
                                   public framework::IApplicationResumeHandler {
public:
    struct Settings {
        // In seconds.
        int inactivityTimeBeforeTrigger = 5;
        ENGINE_FIELDS(inactivityTimeBeforeTrigger)
    };

    ProfileSyncStorageOnResume(framework::IApplicationEventManager& applicationEventManager,
                               framework::SpinnerView& spinnerView, profiles::IProfileSessionManager& profileSession,
                               const Settings* settings = nullptr);

    void OnApplicationResume(std::chrono::duration<double> inactivity) override;
    // Whether the last synchronisation has failed only because the child was playing.
    bool IsSolvableConflict() const;

protected:
    void Initialize() override;
    void Dispose() override;

private:
    engine::Task<> CheckConflicts();

    framework::IApplicationEventManager& m_ApplicationEventManager;
    framework::SpinnerView& m_SpinnerView;
    profiles::IProfileSessionManager& m_ProfileSession;
    Settings m_Settings;
};

}  // namespace accounts
