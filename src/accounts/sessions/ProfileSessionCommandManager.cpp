/*
 * Runs a profile's play session by way of configurable commands. Start, Reload and Quit go through
 * RunBehindTransition, which may set up the session first and then executes the command as the
 * transition's work. TearDown runs its command without a transition, so it can follow a start that
 * failed.
 */
#include "accounts/sessions/ProfileSessionCommandManager.h"

#include "engine/core/Log.h"

namespace accounts {

using namespace engine;
using namespace profiles;

ProfileSessionPtr ProfileSessionCommandManager::CreateProfileContext(const ProfilePtr& profile) {
    return m_Factory(profile);
}

Task<PlaySessionPtr> ProfileSessionCommandManager::Session::Start() {
    co_await RunBehindTransition(m_Settings.start, PlaySessionFor::TheCommand);
    co_return PlaySession();
}

Task<PlaySessionPtr> ProfileSessionCommandManager::Session::Reload() {
    ThrowUnlessPresent();
    co_await RunBehindTransition(m_Settings.reload, PlaySessionFor::TheCommand);
    co_return PlaySession();
}

Task<PlaySessionPtr> ProfileSessionCommandManager::Session::Quit() {
    ThrowUnlessPresent();
    // Taken and paused before the transition begins, then held here until the quit command is done
    // and the caller gets it.
    const PlaySessionPtr playSession = TakePlaySession();
    playSession->Pause();
    co_await RunBehindTransition(m_Settings.quit, PlaySessionFor::Nobody);
    co_return playSession;
}

Task<PlaySessionPtr> ProfileSessionCommandManager::Session::TearDown() {
    // If this command fails, the play session isn't taken, as the line below is never reached.
    if (m_Settings.tearDown) co_await m_Settings.tearDown->Execute({}, {});
    co_return TakePlaySession();
}

Task<> ProfileSessionCommandManager::Session::RunBehindTransition(std::shared_ptr<framework::ICommand> command,
                                                                  PlaySessionFor whom) {
    // The transition may outlive this session.
    const auto work = [this, command, whom, gone = Token()](CancellationToken) {
        // The token is captured by value, so it can be checked even when the session is gone. This
        // must stay ahead of everything that uses `this`.
        gone.ThrowIfCancelled();
        // Setup comes before the command, so that the command runs with the session already set
        // up. Quit skips it, having just taken the play session away.
        if (whom == PlaySessionFor::TheCommand) Setup();
        // A command left empty counts as done at once.
        return command ? command->Execute({}, {}) : CompletedTask();
    };
    const framework::TransitionPhases phases{m_Settings.transitionEnabled, m_Settings.transitionEnabled};
    try {
        co_await m_TransitionerManager.Transition(work, {}, phases);
    } catch (const std::exception& error) {
        Log::Exception(error);
        throw;
    }
}

void ProfileSessionCommandManager::Session::ThrowUnlessPresent() const {
    if (!PlaySession()) throw InvalidOperationError("no play session for profile " + Profile()->ToString());
}

}  // namespace accounts
