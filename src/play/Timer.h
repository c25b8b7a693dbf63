#pragma once

namespace play {

// The clock of one level: how long it has been played, and what part of its time limit is left.
// Nothing happens when the time is up.
class Timer {
public:
    float GetCurrentTimeSinceStart() const;
    // As of the last UpdateTime, so it stands still once the level is no longer stepped.
    float GetLastUpdatedTimeSinceStart() const { return m_TimeSinceStart; }
    // From 1 down to 0.
    float PercentRemaining() const;

    void StartTimer();
    void UpdateTime();

    float m_TimeMax = 10;  // seconds

private:
    float m_StartTime = 0;
    float m_TimeSinceStart = 0;
};

}  // namespace play
