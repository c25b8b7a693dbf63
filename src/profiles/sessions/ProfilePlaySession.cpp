#include "profiles/sessions/ProfilePlaySession.h"

#include "engine/core/Time.h"

namespace profiles {

using engine::Time;

ProfilePlaySession::ProfilePlaySession(ProfilePtr profile) : m_Profile(std::move(profile)) {
    Start();
}

float ProfilePlaySession::Stopwatch() const {
    return m_PlayedBefore + (m_RunningSince ? Time::RealTime() - *m_RunningSince : 0);
}

void ProfilePlaySession::Start() {
    m_PlayedBefore = 0;
    m_RunningSince = Time::RealTime();
    m_StartDateTime = Time::UtcNow();
}

void ProfilePlaySession::Pause() {
    m_PlayedBefore = Stopwatch();
    m_RunningSince.reset();
}

void ProfilePlaySession::Resume() {
    if (!m_RunningSince) m_RunningSince = Time::RealTime();
}

void ProfilePlaySession::End() {
    Pause();
    m_EndDateTime = Time::UtcNow();
}

}  // namespace profiles
