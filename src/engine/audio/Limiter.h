#pragma once

#include <array>
#include <atomic>
#include <span>

namespace engine {

// The last stage before the sound card: where sounds add up to more than it can play, this turns them down smoothly.
// What is low enough passes unchanged, a moment late, which is how it sees a peak coming.
// Process runs on the sound card's thread; the rest may be called from any.
class Limiter {
public:
    static constexpr float kCeiling = 0.89f;  // -1 dB
    static constexpr int kLookAheadFrames = 64;

    // Left and right in turn.
    void Process(std::span<float> samples);
    // Takes a few hundredths of a second, so as not to click.
    void SetMuted(bool muted) { m_IsMuted = muted; }
    // Whether it has.
    bool IsSilent() const { return m_IsSilent; }

private:
    void Follow(float peak);

    std::array<std::array<float, 2>, kLookAheadFrames> m_Delayed{};
    int m_Oldest = 0;
    float m_Gain = 1;
    float m_Goal = 1;
    float m_FallPerFrame = 0;
    int m_FramesToHold = 0;
    float m_Master = 1;
    std::atomic<bool> m_IsMuted = false;
    std::atomic<bool> m_IsSilent = false;
};

}  // namespace engine
