#include "engine/audio/Speaker.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include "engine/audio/AudioClip.h"
#include "engine/core/Log.h"
#include "engine/core/Math.h"
#include "engine/core/Resources.h"

namespace engine {
namespace {

constexpr int kSampleRate = 44100;
// 12 ms: a card must knock when it lands, not after.
constexpr int kBufferSamples = 512;
// A sound that is cut off clicks.
constexpr int kFadeOutMilliseconds = 30;

int MixerVolume(float volume) {
    return RoundToInt(volume * MIX_MAX_VOLUME);
}

}  // namespace

struct Speaker::Stream {
    std::unique_ptr<Mix_Music, decltype(&Mix_FreeMusic)> music{nullptr, &Mix_FreeMusic};
};

std::unique_ptr<Speaker> Speaker::Open() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
        if (Mix_OpenAudio(kSampleRate, AUDIO_S16SYS, 2, kBufferSamples) == 0) {
            return std::unique_ptr<Speaker>(new Speaker);
        }
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    Log::Warning(std::string("No sound: ") + SDL_GetError());
    return nullptr;
}

Speaker::Speaker() : m_Loop(std::make_unique<Stream>()) {
    Mix_AllocateChannels(kEffectLines);
}

Speaker::~Speaker() {
    Mix_HaltChannel(-1);
    m_Loop.reset();
    for (const auto& [clip, chunk] : m_Decoded) {
        Mix_FreeChunk(chunk);
    }
    Mix_CloseAudio();
    Mix_Quit();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

std::optional<Speaker::Channel> Speaker::Play(const AudioClip& clip, float volume) {
    const auto [decoded, isNew] = m_Decoded.try_emplace(&clip);
    if (isNew && !(decoded->second = Mix_LoadWAV(clip.File().c_str()))) {
        Resources::ReportMissing("sound", clip.Name());
    }
    const int line = Mix_GroupAvailable(-1);
    if (!decoded->second || line < 0) {
        return std::nullopt;
    }
    Mix_Volume(line, MixerVolume(volume));
    Mix_PlayChannel(line, decoded->second, 0);
    return Occupy(line);
}

std::optional<Speaker::Channel> Speaker::Loop(const AudioClip& clip, float volume) {
    m_Loop->music.reset(Mix_LoadMUS(clip.File().c_str()));
    if (!m_Loop->music) {
        Resources::ReportMissing("sound", clip.Name());
        return std::nullopt;
    }
    Mix_VolumeMusic(MixerVolume(volume));
    Mix_PlayMusic(m_Loop->music.get(), -1);
    return Occupy(kLoopLine);
}

void Speaker::SetVolume(Channel channel, float volume) {
    if (!IsCurrent(channel)) {
        return;
    }
    if (channel.line == kLoopLine) {
        Mix_VolumeMusic(MixerVolume(volume));
    } else {
        Mix_Volume(channel.line, MixerVolume(volume));
    }
}

void Speaker::Stop(Channel channel) {
    if (!IsCurrent(channel)) {
        return;
    }
    if (channel.line == kLoopLine) {
        Mix_HaltMusic();
    } else {
        Mix_FadeOutChannel(channel.line, kFadeOutMilliseconds);
    }
}

void Speaker::SetLoopPaused(bool paused) {
    if (paused) {
        Mix_PauseMusic();
    } else {
        Mix_ResumeMusic();
    }
}

}  // namespace engine
