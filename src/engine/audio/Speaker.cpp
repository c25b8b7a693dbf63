#include "engine/audio/Speaker.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <span>
#include <utility>
#include <vector>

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
// No longer than a screen takes to fade.
constexpr int kLoopFadeOutMilliseconds = 300;

int MixerVolume(float volume) {
    return RoundToInt(volume * MIX_MAX_VOLUME);
}

// Mixes in what is next in the queue, down to nothing at its end.
void FadeOut(SoundQueue& queue, std::span<float> samples) {
    std::vector<float> ending(samples.size());
    queue.MixInto(ending);
    for (std::size_t i = 0; i < samples.size(); ++i) {
        samples[i] += ending[i] * (1 - static_cast<float>(i) / static_cast<float>(samples.size()));
    }
}

}  // namespace

struct Speaker::Stream {
    std::unique_ptr<Mix_Music, decltype(&Mix_FreeMusic)> music{nullptr, &Mix_FreeMusic};
};

std::unique_ptr<Speaker> Speaker::Open() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
        // Floats, so that a sum reaches the limiter unclipped. SDL converts for a card that wants something else.
        if (Mix_OpenAudioDevice(kSampleRate, AUDIO_F32SYS, 2, kBufferSamples, nullptr,
                                SDL_AUDIO_ALLOW_FREQUENCY_CHANGE) == 0) {
            return std::unique_ptr<Speaker>(new Speaker);
        }
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    Log::Warning(std::string("No sound: ") + SDL_GetError());
    return nullptr;
}

Speaker::Speaker() : m_Loop(std::make_unique<Stream>()) {
    Mix_AllocateChannels(kEffectLines);
    Mix_SetPostMix(&Speaker::Finish, this);
}

void Speaker::Finish(void* speaker, std::uint8_t* samples, int byteCount) {
    auto& self = *static_cast<Speaker*>(speaker);
    const std::span all(reinterpret_cast<float*>(samples), static_cast<std::size_t>(byteCount) / sizeof(float));
    {
        const std::scoped_lock lock(self.m_QueueMutex);
        if (const auto ending = std::exchange(self.m_EndingQueue, nullptr)) FadeOut(*ending, all);
        if (self.m_Queue) self.m_Queue->MixInto(all);
    }
    self.m_Limiter.Process(all);
}

void Speaker::SetQueue(std::shared_ptr<SoundQueue> queue) {
    const std::scoped_lock lock(m_QueueMutex);
    m_Queue.swap(queue);
    if (queue && queue != m_Queue) m_EndingQueue = std::move(queue);
}

int Speaker::Frequency() {
    int frequency = kSampleRate;
    Mix_QuerySpec(&frequency, nullptr, nullptr);
    return frequency;
}

Speaker::~Speaker() {
    Mix_SetPostMix(nullptr, nullptr);
    Mix_HaltChannel(-1);
    Mix_HaltMusic();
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

Speaker::Channel Speaker::Loop(const AudioClip& clip, float volume) {
    m_NextLoop = &clip;
    m_LoopVolume = volume;
    Update();
    return Occupy(kLoopLine);
}

void Speaker::Update() {
    // What is paused while it can still be heard clicks.
    if (m_IsQuiet && m_Limiter.IsSilent()) Mix_PauseMusic();
    // The mixer has one line for streams, and would hold up the frame until that is free.
    if (!m_NextLoop || m_IsQuiet || Mix_PlayingMusic()) {
        return;
    }
    const AudioClip& clip = *std::exchange(m_NextLoop, nullptr);
    m_Loop->music.reset(Mix_LoadMUS(clip.File().c_str()));
    if (!m_Loop->music) {
        return Resources::ReportMissing("sound", clip.Name());
    }
    Mix_VolumeMusic(MixerVolume(m_LoopVolume));
    Mix_PlayMusic(m_Loop->music.get(), -1);
}

void Speaker::SetVolume(Channel channel, float volume) {
    if (!IsCurrent(channel)) {
        return;
    }
    if (channel.line != kLoopLine) {
        Mix_Volume(channel.line, MixerVolume(volume));
    } else if (m_NextLoop) {
        m_LoopVolume = volume;
    } else {
        Mix_VolumeMusic(MixerVolume(volume));
    }
}

void Speaker::Stop(Channel channel) {
    if (!IsCurrent(channel)) {
        return;
    }
    if (channel.line != kLoopLine) {
        Mix_FadeOutChannel(channel.line, kFadeOutMilliseconds);
    } else if (m_NextLoop) {
        m_NextLoop = nullptr;
    } else {
        Mix_FadeOutMusic(kLoopFadeOutMilliseconds);
    }
}

void Speaker::SetQuiet(bool quiet) {
    m_IsQuiet = quiet;
    m_Limiter.SetMuted(quiet);
    if (!quiet) Mix_ResumeMusic();
}

}  // namespace engine
