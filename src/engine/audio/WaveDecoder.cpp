/*
 * Turns the bytes of a WAVE file into float samples. SDL parses them into a buffer of its own, and
 * a copy of that is converted in place inside the vector that is returned. The frequency and the
 * channel count stay those of the file.
 */
#include "engine/audio/WaveDecoder.h"

#include <SDL.h>

#include <algorithm>
#include <cstring>
#include <memory>

#include "engine/core/Errors.h"

namespace engine {

SampledSound DecodeWave(std::string_view bytes) {
    SDL_AudioSpec spec{};
    Uint8* start = nullptr;
    Uint32 length = 0;
    SDL_RWops* const reader = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    if (!reader || !SDL_LoadWAV_RW(reader, 1, &spec, &start, &length)) throw FormatError("That is no WAVE file");
    // Frees SDL's buffer on every way out, also when the throw below is taken.
    const std::unique_ptr<Uint8, decltype(&SDL_FreeWAV)> loaded(start, SDL_FreeWAV);

    SDL_AudioCVT converter{};
    if (SDL_BuildAudioCVT(&converter, spec.format, spec.channels, spec.freq, AUDIO_F32SYS, spec.channels, spec.freq) <
        0) {
        throw FormatError("That WAVE file holds no sound that can be played");
    }
    // It works in place, and needs room for what grows.
    SampledSound sound{.frequency = spec.freq, .channels = spec.channels};
    const std::size_t room =
        static_cast<std::size_t>(length) * static_cast<std::size_t>(std::max(1, converter.len_mult));
    // Rounded up to whole floats: 1000 bytes of 16-bit samples need 2000 bytes, which is 500
    // floats.
    sound.samples.resize((room + sizeof(float) - 1) / sizeof(float));
    std::memcpy(sound.samples.data(), start, length);
    converter.buf = reinterpret_cast<Uint8*>(sound.samples.data());
    converter.len = converter.len_cvt = static_cast<int>(length);
    // Without a conversion len_cvt still holds the length set above, so the last resize fits in
    // both cases.
    if (converter.needed) SDL_ConvertAudio(&converter);
    sound.samples.resize(static_cast<std::size_t>(converter.len_cvt) / sizeof(float));
    return sound;
}

}  // namespace engine
