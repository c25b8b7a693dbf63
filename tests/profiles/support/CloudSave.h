/*
 * Imitates the synchronisation of a save: each run waits, then succeeds, is refused or fails,
 * depending on the public fields and on whether the child is playing.
 */
#pragma once

#include "engine/tasks/Waits.h"
#include "profiles/sessions/ProfileSessionManager.h"
#include "profiles/sync/IProfileStateManager.h"
#include "profiles/sync/SynchronizerBase.h"

namespace test {

// Synchronises a child's save that may be newer in the cloud, where it waits until it may be brought in.
class CloudSave : public profiles::SynchronizerBase<profiles::IProfile> {
public:
    CloudSave(profiles::ProfilePtr profile, profiles::IProfileSessionManager& sessions)
        : SynchronizerBase<profiles::IProfile>(std::move(profile), {}, {}), m_Sessions(sessions) {}

    bool isNewerInCloud = false;
    std::exception_ptr failureWhilePaused;
    float seconds = 0.1f;
    int requests = 0;

private:
    using State = profiles::SynchronizationState;

    engine::Task<State> SynchronizeState(State, int, engine::CancellationToken token) override {
        // Counted before the wait, so a run still under way is included.
        ++requests;
        co_await engine::Delay(seconds, token);
        if (!isNewerInCloud) co_return State::Synchronized;
        // Asked only after the delay, so a session that ends meanwhile no longer blocks the save.
        if (m_Sessions.IsPlaying(*Entity())) {
            const profiles::ProfileStateSynchronizationException refusal(Entity(), "playing");
            throw profiles::SynchronizationException(State::None, engine::AsExceptionPtr(refusal));
        }
        if (failureWhilePaused) std::rethrow_exception(failureWhilePaused);
        // Cleared only here: after a refusal or failure the save is still newer, and the next run
        // meets it again.
        isNewerInCloud = false;
        co_return State::Synchronized;
    }

    profiles::IProfileSessionManager& m_Sessions;
};

}  // namespace test
