#pragma once

#include <chrono>
#include <memory>
#include <optional>

#include "profiles/model/Profile.h"

namespace profiles {

// One stretch of play. While it is paused the profile doesn't count as playing, so its save may be replaced.
class IProfilePlaySession {
public:
    virtual ~IProfilePlaySession() = default;

    virtual bool IsPlaying() const = 0;

    virtual void Pause() = 0;
    virtual void Resume() = 0;
    virtual void End() = 0;
};

using PlaySessionPtr = std::shared_ptr<IProfilePlaySession>;

// A stopwatch that runs from the moment it is made.
class ProfilePlaySession : public IProfilePlaySession {
public:
    using DateTime = std::chrono::system_clock::time_point;

    explicit ProfilePlaySession(ProfilePtr profile);

    const ProfilePtr& Profile() const { return m_Profile; }
    bool IsPlaying() const override { return m_RunningSince.has_value(); }
    DateTime StartDateTime() const { return m_StartDateTime; }
    std::optional<DateTime> EndDateTime() const { return m_EndDateTime; }
    // The seconds played, without the pauses.
    float Stopwatch() const;

    // Begins anew, from 0.
    void Start();
    void Pause() override;
    void Resume() override;
    void End() override;

private:
    ProfilePtr m_Profile;
    DateTime m_StartDateTime;
    std::optional<DateTime> m_EndDateTime;
    float m_PlayedBefore = 0;
    std::optional<float> m_RunningSince;
};

}  // namespace profiles
