#pragma once

#include <memory>
#include <utility>

#include "engine/tasks/Task.h"
#include "profiles/sessions/ProfilePlaySession.h"

namespace profiles {

// A host's handle on one profile playing the game: Start loads the game for it, Quit returns to the host.
// Each task answers the play session that it started or took away, which may be none.
class IProfileSession {
public:
    virtual ~IProfileSession() = default;

    virtual const ProfilePtr& Profile() const = 0;
    // None while the game isn't loaded for this profile.
    virtual const PlaySessionPtr& PlaySession() const = 0;
    bool IsPlaying() const { return PlaySession() && PlaySession()->IsPlaying(); }

    virtual engine::Task<PlaySessionPtr> Start() = 0;
    virtual engine::Task<PlaySessionPtr> Reload() = 0;
    virtual engine::Task<PlaySessionPtr> Quit() = 0;
    // Detaches the play session without ending it.
    virtual engine::Task<PlaySessionPtr> TearDown() = 0;
    // Attaches a running play session, and loads nothing.
    virtual void Setup() = 0;
};

using ProfileSessionPtr = std::shared_ptr<IProfileSession>;

// What the sessions of all hosts share. Its tasks end with it, so whoever may see the profile removed meanwhile
// keeps a share of the session while waiting.
class ProfileSession : public IProfileSession, public engine::Owner {
public:
    explicit ProfileSession(ProfilePtr profile) : m_Profile(std::move(profile)) {}
    ~ProfileSession() override { End(); }

    const ProfilePtr& Profile() const final { return m_Profile; }
    const PlaySessionPtr& PlaySession() const final { return m_PlaySession; }

    engine::Task<PlaySessionPtr> TearDown() override { return engine::CompletedTask(TakePlaySession()); }
    void Setup() override { SetPlaySession(std::make_shared<ProfilePlaySession>(m_Profile)); }

protected:
    void SetPlaySession(PlaySessionPtr playSession) { m_PlaySession = std::move(playSession); }
    PlaySessionPtr TakePlaySession() { return std::exchange(m_PlaySession, nullptr); }

private:
    ProfilePtr m_Profile;
    PlaySessionPtr m_PlaySession;
};

}  // namespace profiles
