#include "engine/audio/Audio.h"

#include <algorithm>
#include <map>
#include <optional>
#include <utility>

#include "engine/app/Application.h"
#include "engine/audio/Speaker.h"
#include "engine/core/Math.h"
#include "engine/core/StaticReset.h"
#include "engine/core/Time.h"

namespace engine {

struct Sound::Voice {
    const AudioClip* clip = nullptr;
    float volume = 1;
    float endTime = 0;
    std::optional<Speaker::Channel> channel;
};

namespace {

// The ear takes two starts within this time for one, only twice as loud and hollow.
constexpr float kSameMomentSeconds = 0.06f;

struct Start {
    Sound sound;
    float time = 0;
};

struct State {
    bool outputWanted = false;
    std::unique_ptr<Speaker> speaker;
    Sound loop;
    std::map<const AudioClip*, Start> lastStarts;
    float effectVolume = 0;
    bool windowIsHidden = false;
    Subscription windowListener;
    Event<const Sound&, Playback> started;
} state;

const StaticReset reset{[] { state = {}; }};

Speaker* OpenSpeaker() {
    if (std::exchange(state.outputWanted, false)) {
        state.speaker = Speaker::Open();
    }
    return state.speaker.get();
}

// Sound from a window that can't be seen is a nuisance, and keeps the processor busy for nobody.
void KeepQuietWhileHidden() {
    if (state.speaker) {
        state.speaker->SetQuiet(state.windowIsHidden);
    }
}

}  // namespace

const AudioClip* Sound::Clip() const {
    return m_Voice ? m_Voice->clip : nullptr;
}

bool Sound::IsPlaying() const {
    return m_Voice && Time::RealTime() < m_Voice->endTime;
}

float Sound::Volume() const {
    return m_Voice ? m_Voice->volume : 0;
}

void Sound::SetVolume(float volume) {
    if (!m_Voice) {
        return;
    }
    m_Voice->volume = Clamp01(volume);
    if (state.speaker && m_Voice->channel) {
        state.speaker->SetVolume(*m_Voice->channel, m_Voice->volume);
    }
}

void Sound::Stop() {
    if (!m_Voice) {
        return;
    }
    m_Voice->endTime = -kInfinity;
    if (const auto channel = std::exchange(m_Voice->channel, std::nullopt); channel && state.speaker) {
        state.speaker->Stop(*channel);
    }
}

Sound Audio::Play(const AudioClip* clip, float volume, Playback playback) {
    Sound sound;
    if (!clip) {
        return sound;
    }
    const bool loops = playback == Playback::Loop;
    Start& last = state.lastStarts[clip];
    if (!loops && last.sound.IsPlaying() && Time::RealTime() - last.time < kSameMomentSeconds) {
        last.sound.SetVolume(std::max(volume, last.sound.Volume()));
        return last.sound;
    }
    sound.m_Voice = std::make_shared<Sound::Voice>(
        Sound::Voice{clip, Clamp01(volume), loops ? kInfinity : Time::RealTime() + clip->Length()});
    if (loops) {
        std::exchange(state.loop, sound).Stop();
    } else {
        last = {sound, Time::RealTime()};
    }
    if (Speaker* speaker = OpenSpeaker()) {
        sound.m_Voice->channel = loops ? speaker->Loop(*clip, sound.Volume()) : speaker->Play(*clip, sound.Volume());
        KeepQuietWhileHidden();
    }
    state.started(sound, playback);
    return sound;
}

float Audio::EffectVolume() {
    return state.effectVolume;
}

void Audio::SetEffectVolume(float volume) {
    state.effectVolume = volume;
}

void Audio::PlayQueue(std::shared_ptr<SoundQueue> queue) {
    Speaker* const speaker = queue ? OpenSpeaker() : state.speaker.get();
    if (!speaker) return;
    speaker->SetQueue(std::move(queue));
    KeepQuietWhileHidden();
}

int Audio::QueueFrequency() {
    return OpenSpeaker() ? Speaker::Frequency() : 0;
}

Event<const Sound&, Playback>& Audio::Started() {
    return state.started;
}

void Audio::Update() {
    if (state.speaker) {
        state.speaker->Update();
    }
}

void Audio::EnableOutput() {
    state.outputWanted = !state.speaker;
    state.windowListener = Application::PauseChanged().Subscribe([](bool paused) {
        state.windowIsHidden = paused;
        KeepQuietWhileHidden();
    });
}

void Audio::Close() {
    state.loop.Stop();
    state.outputWanted = false;
    state.speaker.reset();
}

}  // namespace engine
