#pragma once

#include "engine/core/Record.h"
#include "framework/views/SpinnerView.h"
#include "profiles/sessions/ProfileSessionManager.h"
#include "profiles/sync/ProfileStateCloudSynchronizer.h"
#include "profiles/sync/RestoreNewerVersion.h"

// What keeps the save of the child who plays in the family hub in step with the cloud.
namespace hub {

// Sends the save whenever the game has written it. While a synchronisation runs it asks for none; the next save will.
class ProfileSyncStorageOnStateChanged
    : public profiles::SynchronizationTrigger<profiles::ProfileStateCloudSynchronizer> {
public:
    explicit ProfileSyncStorageOnStateChanged(profiles::IProfileSessionManager& profileSession)
        : m_ProfileSession(profileSession) {}

protected:
    void Initialize() override;

private:
    engine::Task<> Synchronize();

    profiles::IProfileSessionManager& m_ProfileSession;
};

// When a child comes back to the game after a few seconds away, it looks for a newer save from another device. The
// game refuses such a save while it is being played, so the play is paused for it, and the game reloads with it.
class ProfileSyncStorageOnResume : public profiles::SynchronizationTrigger<profiles::SynchronizerOfProfile> {
public:
    // Both in seconds.
    struct Settings {
        int inactivityTimeBeforeTrigger = 5;
        // For each step of the synchronisation.
        int timeout = 20;
        ENGINE_FIELDS(inactivityTimeBeforeTrigger, timeout)
    };

    // The spinner may be none.
    ProfileSyncStorageOnResume(engine::Ref<framework::SpinnerView> spinnerView,
                               profiles::IProfileSessionManager& profileSession, const Settings& settings)
        : m_SpinnerView(spinnerView), m_ProfileSession(profileSession), m_Settings(settings) {}

protected:
    void Initialize() override;

private:
    void OnFocus(bool focus);
    engine::Task<> CheckConflicts();
    engine::Task<> Check();
    // A newer save waits, and only the play is in its way. Says so in the log, too.
    bool IsSolvableConflict() const;
    engine::CancellationSource AfterPatience() const;
    void ShowSpinner(bool visible);

    engine::Ref<framework::SpinnerView> m_SpinnerView;
    profiles::IProfileSessionManager& m_ProfileSession;
    Settings m_Settings;
    float m_SleepTime = 0;
};

}  // namespace hub
