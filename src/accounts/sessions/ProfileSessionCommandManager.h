#pragma once

#include <memory>

#include "engine/container/Container.h"
#include "framework/core/Commands.h"
#include "framework/scenes/TransitionerManager.h"
#include "profiles/sessions/ProfileSessionManager.h"

namespace accounts {

// The school's sessions: what it means to start, reload or quit the game is a command, run behind a transition.
class ProfileSessionCommandManager : public profiles::ProfileSessionManager {
public:
    using SessionFactory = engine::Factory<profiles::IProfileSession, profiles::ProfilePtr>;

    // A failure is logged, and passed on to the caller, who then runs TearDown: a session whose start or reload has
    // failed still counts as playing.
    class Session : public profiles::ProfileSession {
    public:
        struct Settings {
            std::shared_ptr<framework::ICommand> start;
            std::shared_ptr<framework::ICommand> reload;
            std::shared_ptr<framework::ICommand> quit;
            // Before a session is torn down. Optional.
            std::shared_ptr<framework::ICommand> tearDown;
            bool transitionEnabled = true;
        };

        Session(profiles::ProfilePtr profile, const Settings& settings,
                framework::ITransitionerManager& transitionerManager)
            : ProfileSession(std::move(profile)), m_Settings(settings), m_TransitionerManager(transitionerManager) {}
        ~Session() override { End(); }

        engine::Task<profiles::PlaySessionPtr> Start() override;
        // Without a play session, both fail with an InvalidOperationError.
        engine::Task<profiles::PlaySessionPtr> Reload() override;
        engine::Task<profiles::PlaySessionPtr> Quit() override;
        engine::Task<profiles::PlaySessionPtr> TearDown() override;

    private:
        enum class PlaySessionFor { TheCommand, Nobody };

        engine::Task<> RunBehindTransition(std::shared_ptr<framework::ICommand> command, PlaySessionFor whom);
        void ThrowUnlessPresent() const;

        Settings m_Settings;
        framework::ITransitionerManager& m_TransitionerManager;
    };

    ProfileSessionCommandManager(profiles::IProfileManager& profileManager, const SessionFactory& factory)
        : profiles::ProfileSessionManager(profileManager), m_Factory(factory) {}
    ~ProfileSessionCommandManager() override { End(); }

protected:
    profiles::ProfileSessionPtr CreateProfileContext(const profiles::ProfilePtr& profile) override;

private:
    SessionFactory m_Factory;
};

}  // namespace accounts
