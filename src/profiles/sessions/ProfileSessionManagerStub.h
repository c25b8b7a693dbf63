#pragma once

#include <string>

#include "profiles/sessions/ProfileSessionManager.h"

namespace profiles {

// Sessions that only keep the time of play: starting one loads no game.
class ProfileSessionManagerStub : public ProfileSessionManager {
public:
    class Session : public ProfileSession {
    public:
        explicit Session(ProfilePtr profile);

        std::string ToString() const;

        engine::Task<PlaySessionPtr> Start() override;
        engine::Task<PlaySessionPtr> Reload() override { return Start(); }
        engine::Task<PlaySessionPtr> Quit() override;

    private:
        int m_Id;
    };

    explicit ProfileSessionManagerStub(IProfileManager& profileManager) : ProfileSessionManager(profileManager) {}

protected:
    ProfileSessionPtr CreateProfileContext(const ProfilePtr& profile) override;
};

}  // namespace profiles
