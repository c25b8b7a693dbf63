#pragma once

#include <vector>

namespace engine {

// A sound as it is between two files: samples from -1 to 1, frame by frame, with one for each channel.
struct SampledSound {
    int FrameCount() const { return channels > 0 ? static_cast<int>(samples.size()) / channels : 0; }

    int frequency = 44100;
    int channels = 2;
    std::vector<float> samples;
};

}  // namespace engine
