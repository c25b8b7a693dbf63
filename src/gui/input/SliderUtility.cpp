/*
 * Keeps four timed positions and takes the speed from the oldest and the newest.
 */
#include "gui/input/SliderUtility.h"

#include <algorithm>

#include "engine/core/Time.h"

namespace gui {

using engine::Time;

float SliderUtility::ComputeSpeed() const {
    const float duration = m_Spif.back().Timer - m_Spif.front().Timer;
    // After `SetStartingSlidePos` all samples share one time, and this check avoids dividing by
    // zero.
    return duration == 0 ? 0 : (m_Spif.back().Pos - m_Spif.front().Pos) / duration * Time::FixedDeltaTime();
}

void SliderUtility::SetStartingSlidePos(float position) {
    m_Spif.fill({position, Time::Now()});
}

void SliderUtility::AddSlidePos(float position) {
    constexpr float kSecondsBetweenSamples = 0.025f;
    // Four samples at least 0.025 s apart span 0.075 s or more.
    if (Time::Now() <= m_Spif.back().Timer + kSecondsBetweenSamples) return;
    std::shift_left(m_Spif.begin(), m_Spif.end(), 1);
    m_Spif.back() = {position, Time::Now()};
}

}  // namespace gui
