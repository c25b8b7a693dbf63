#pragma once

#include "engine/core/Math.h"
#include "engine/core/Time.h"

namespace actions {

// The length of an action that runs until its owner ends it.
inline constexpr float kForever = engine::kInfinity;

// Tells an action how long it has been running, on the frame clock or the fixed-step clock.
// It runs from the moment it is made; most actions restart it in StartAction.
template <float (*Clock)()>
class BasicStopwatch {
public:
    float Elapsed() const { return Clock() - m_StartTime; }
    bool Reached(float seconds) const { return Elapsed() >= seconds; }
    bool Passed(float seconds) const { return Elapsed() > seconds; }
    // From 0 to 1 over `seconds`; 1 at once when that is no time at all.
    float Progress(float seconds) const { return Reached(seconds) ? 1 : engine::Clamp01(Elapsed() / seconds); }

    void Restart() { m_StartTime = Clock(); }

private:
    float m_StartTime = Clock();
};

using Stopwatch = BasicStopwatch<&engine::Time::Now>;
using FixedStopwatch = BasicStopwatch<&engine::Time::FixedTime>;

}  // namespace actions
