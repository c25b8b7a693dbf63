#pragma once

#include <algorithm>
#include <cstddef>
#include <deque>
#include <mutex>
#include <span>

namespace engine {

// Sound that is made while it plays, left and right in turn: one thread adds to it, the sound card's takes from it.
// What comes too late is passed over, so that all that follows is heard at its time.
class SoundQueue {
public:
    // How much is there, in frames of two samples. Below 0, so much is late.
    int FramesAhead() const {
        const std::scoped_lock lock(m_Mutex);
        return (static_cast<int>(m_Samples.size()) - static_cast<int>(m_Missed)) / 2;
    }

    void Add(std::span<const float> samples) {
        const std::scoped_lock lock(m_Mutex);
        const std::size_t late = std::min(m_Missed, samples.size());
        m_Missed -= late;
        m_Samples.insert(m_Samples.end(), samples.begin() + static_cast<std::ptrdiff_t>(late), samples.end());
    }

    // Adds what is next to what these hold already.
    void MixInto(std::span<float> samples) {
        const std::scoped_lock lock(m_Mutex);
        const std::size_t count = std::min(samples.size(), m_Samples.size());
        for (std::size_t i = 0; i < count; ++i) samples[i] += m_Samples[i];
        m_Samples.erase(m_Samples.begin(), m_Samples.begin() + static_cast<std::ptrdiff_t>(count));
        m_Missed += samples.size() - count;
    }

private:
    mutable std::mutex m_Mutex;
    std::deque<float> m_Samples;
    std::size_t m_Missed = 0;
};

}  // namespace engine
