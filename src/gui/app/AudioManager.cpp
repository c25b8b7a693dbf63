/*
 * Keeps the music volume here and leaves the effect volume to the engine, with one stepping rule
 * for both. A single handle holds the current loop, which is stopped before another takes its
 * place. This state belongs to the process, not to an object.
 */
#include "gui/app/AudioManager.h"

#include <fmt/format.h>

#include "engine/core/Math.h"
#include "engine/core/StaticReset.h"

namespace gui {

using namespace engine;

namespace {

constexpr float kQuietestVolume = 0.05f;

float musicVol = 0;
Sound music;

const StaticReset reset{[] {
    AudioManager::musicEnabled = AudioManager::soundEffectEnabled = true;
    musicVol = 0;
    music = {};
}};

float Stepped(float volume, float step) {
    const float result = Clamp01(volume + step);
    // A volume of 0.10 with a step of -0.06 leaves 0.04 and so becomes 0. From silence, a step of
    // 0.03 stays silent too: steps that small never add up.
    return result < kQuietestVolume ? 0 : result;
}

}  // namespace

float AudioManager::MusicVol() {
    return musicVol;
}

float AudioManager::SoundEffectVol() {
    return Audio::EffectVolume();
}

std::string AudioManager::ToString() {
    const AudioClip* clip = music.Clip();
    // Argument 0 is used twice, so GOMusic and MS both tell whether the handle has a clip.
    const std::string state = fmt::format("GOMusic:{0},PM:{1},PS:{2},VM:{3},VS:{4},MS:{0}", clip != nullptr,
                                          musicEnabled, soundEffectEnabled, musicVol, SoundEffectVol());
    return clip ? fmt::format("{},{},{}", state, music.Volume(), clip->Name()) : state;
}

void AudioManager::AddMusicVol(float step) {
    musicVol = Stepped(musicVol, step);
    music.SetVolume(musicVol);
}

void AudioManager::AddSoundEffectVol(float step) {
    Audio::SetEffectVolume(Stepped(SoundEffectVol(), step));
}

void AudioManager::PlayMusic(std::string_view clip, float volume) {
    if (!musicEnabled) return;
    const AudioClip* wanted = AudioClip::Load(clip);
    // Another loop, as that of a season in the family hub, may have taken its place.
    if (wanted == music.Clip() && music.IsPlaying()) return;
    StopMusic();
    music = Audio::Play(wanted, musicVol * volume, Playback::Loop);
}

void AudioManager::StopMusic() {
    music.Stop();
    music = {};
}

Sound AudioManager::PlayClip2D(std::string_view clip, float volume) {
    return soundEffectEnabled ? Audio::PlayEffect(AudioClip::Load(clip), volume) : Sound{};
}

}  // namespace gui
