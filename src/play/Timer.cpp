#include "play/Timer.h"

#include <algorithm>

#include "engine/core/Math.h"
#include "engine/core/Time.h"

namespace play {

float Timer::GetCurrentTimeSinceStart() const {
    return engine::Time::Now() - m_StartTime;
}

float Timer::PercentRemaining() const {
    return std::max(0.0f, 1 - engine::DivideOr(m_TimeSinceStart, m_TimeMax, 1));
}

void Timer::StartTimer() {
    m_StartTime = engine::Time::Now();
    UpdateTime();
}

void Timer::UpdateTime() {
    m_TimeSinceStart = GetCurrentTimeSinceStart();
}

}  // namespace play
