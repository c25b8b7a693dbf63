#pragma once

#include <cstddef>
#include <cstdint>
#include <string>

namespace engine {

// All that the program and the module modules/video/ know of each other. It throws nothing.
// One thread may read the pictures while another one reads the sound.
class IVideoDecoder {
public:
    struct Facts {
        int width = 0;
        int height = 0;
        double seconds = 0;
        double framesPerSecond = 0;
        bool hasSound = false;
    };

    virtual ~IVideoDecoder() = default;

    virtual Facts GetFacts() const = 0;
    // Stretches what shows at that moment over these pixels, 0xAARRGGBB. To go back costs more than to go on.
    virtual bool Draw(double seconds, std::uint32_t* pixels, int width, int height) = 0;
    // What follows the last answer, left and right in turn. Answers how many frames there were; at the end, fewer.
    virtual int ReadSound(float* samples, int frameCount, int frequency) = 0;
};

// What the module exports under this name. It answers none for what is no whole film, and then says why.
// The bytes must outlive the decoder.
using OpenVideoFunction = IVideoDecoder* (*)(const char* bytes, std::size_t count, std::string& why);
inline constexpr char kOpenVideoFunction[] = "OpenVideo";

}  // namespace engine
