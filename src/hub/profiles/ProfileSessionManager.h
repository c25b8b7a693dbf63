#pragma once

#include "framework/core/Commands.h"
#include "profiles/sessions/ProfileSessionManager.h"

namespace hub {

// The play sessions of a family's children, each of which runs the game's own commands.
class ProfileSessionManager : public profiles::ProfileSessionManager {
public:
    using Command = std::shared_ptr<framework::ICommand>;

    struct Commands {
        Command start;
        Command quit;
        Command reload;
        // May be none.
        Command teardown;
    };

    // A session that is started counts as playing even if its command fails. One that isn't there can't be reloaded.
    class Session : public profiles::ProfileSession {
    public:
        Session(profiles::ProfilePtr profile, Commands commands)
            : ProfileSession(std::move(profile)), m_Commands(std::move(commands)) {}
        ~Session() override { End(); }

        engine::Task<profiles::PlaySessionPtr> Start() override;
        engine::Task<profiles::PlaySessionPtr> Reload() override;
        engine::Task<profiles::PlaySessionPtr> Quit() override;
        engine::Task<profiles::PlaySessionPtr> TearDown() override;

    private:
        Commands m_Commands;
    };

    // The list of profiles must outlive it.
    ProfileSessionManager(profiles::IProfileManager& profileManager, Commands commands)
        : profiles::ProfileSessionManager(profileManager), m_Commands(std::move(commands)) {}
    ~ProfileSessionManager() override { End(); }

protected:
    profiles::ProfileSessionPtr CreateProfileContext(const profiles::ProfilePtr& profile) override {
        return std::make_shared<Session>(profile, m_Commands);
    }

private:
    Commands m_Commands;
};

}  // namespace hub
