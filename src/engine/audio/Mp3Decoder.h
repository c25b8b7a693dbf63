#pragma once

#include <memory>
#include <string>
#include <utility>

#include "engine/audio/SampledSound.h"

namespace engine {

// Decodes an MP3 file in small steps, since a whole song would hold the frame for long.
// What is no MP3, is cut off or lasts too long is a FormatError.
class Mp3Decoder {
public:
    explicit Mp3Decoder(std::string bytes);
    ~Mp3Decoder();

    // Goes on for about that long a piece of the sound. Answers false when all of it is there.
    bool DecodeMore(float seconds);
    const SampledSound& Sound() const { return m_Sound; }
    // Leaves none here: a song takes much memory.
    SampledSound TakeSound() { return std::exchange(m_Sound, {}); }

private:
    struct Handle;

    std::unique_ptr<Handle> m_Handle;
    SampledSound m_Sound;
    // Frames that the file promises; 0 if it doesn't.
    long m_Expected = 0;
};

}  // namespace engine
