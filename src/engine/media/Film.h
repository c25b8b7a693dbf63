#pragma once

#include <memory>
#include <string>

#include "engine/media/IFrameSource.h"
#include "engine/media/IVideoDecoder.h"

namespace engine {

// A film with its sound. The first one loads the module that reads them, which takes a moment.
class Film : public IFrameSource {
public:
    // From the content of a WebM or MP4 file. What is no whole film is a FormatError, and without the module no film
    // can be had, which is an IOError.
    explicit Film(std::string bytes);

    Vector2 Size() const override;
    float Length() const override { return static_cast<float>(m_Facts.seconds); }
    float FramesPerSecond() const override { return static_cast<float>(m_Facts.framesPerSecond); }
    bool HasSound() const { return m_Facts.hasSound; }

    Image Draw(float seconds, int width, int height) override;
    // See IVideoDecoder. Not from the thread that draws.
    int ReadSound(float* samples, int frameCount, int frequency) {
        return m_Decoder->ReadSound(samples, frameCount, frequency);
    }

private:
    std::string m_Bytes;
    std::unique_ptr<IVideoDecoder> m_Decoder;
    IVideoDecoder::Facts m_Facts;
};

}  // namespace engine
