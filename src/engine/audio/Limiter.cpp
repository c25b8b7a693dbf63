#include "engine/audio/Limiter.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Math.h"

namespace engine {
namespace {

// Longer than a wave of the lowest note, or the gain would follow the wave and bend it.
constexpr int kHoldFrames = 1000;
constexpr float kRisePerFrame = 1.0f / 8000;
constexpr float kMutingPerFrame = 1.0f / 2000;

}  // namespace

void Limiter::Process(std::span<float> samples) {
    const float masterStep = m_IsMuted ? -kMutingPerFrame : kMutingPerFrame;
    for (std::size_t index = 0; index + 1 < samples.size(); index += 2) {
        float& left = samples[index];
        float& right = samples[index + 1];
        Follow(std::max(std::abs(left), std::abs(right)));
        m_Master = Clamp01(m_Master + masterStep);

        const auto due = std::exchange(m_Delayed[m_Oldest], {left, right});
        m_Oldest = (m_Oldest + 1) % kLookAheadFrames;
        left = due[0] * m_Gain * m_Master;
        right = due[1] * m_Gain * m_Master;
    }
    m_IsSilent = m_Master == 0;
}

// The gain falls just fast enough to be down when the peak leaves the delay.
void Limiter::Follow(float peak) {
    if (peak > kCeiling) {
        m_Goal = std::min(m_Goal, kCeiling / peak);
        m_FallPerFrame = std::max(m_FallPerFrame, (m_Gain - kCeiling / peak) / kLookAheadFrames);
        m_FramesToHold = kHoldFrames;
    }
    if (m_FramesToHold > 0) {
        --m_FramesToHold;
        m_Gain = std::max(m_Goal, m_Gain - m_FallPerFrame);
    } else {
        m_Gain = m_Goal = std::min(1.0f, m_Gain + kRisePerFrame);
        m_FallPerFrame = 0;
    }
}

}  // namespace engine
