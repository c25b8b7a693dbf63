#pragma once

#include <memory>

#include "engine/audio/AudioClip.h"
#include "engine/audio/SoundQueue.h"
#include "engine/core/Event.h"

namespace engine {

enum class Playback { Once, Loop };

// The handle of one playing of a clip. It may outlive the sound, and dropping it does not stop the sound.
// An empty handle stands for a sound that has ended.
class Sound {
public:
    Sound() = default;

    const AudioClip* Clip() const;
    // By the clock, so the answer is the same with and without a sound card.
    bool IsPlaying() const;
    float Volume() const;

    void SetVolume(float volume);
    void Stop();

private:
    friend class Audio;
    struct Voice;

    std::shared_ptr<Voice> m_Voice;
};

// Plays clips: any number once, and one at a time in a loop. Scene changes do not stop them.
// Until EnableOutput is called, and on a machine without a sound card, all goes on in silence.
class Audio {
public:
    // No clip plays nothing. A new loop ends the one before it. The volume runs from 0 to 1.
    // A clip that has only just started is not started again: both callers get the one sound, at the higher volume.
    static Sound Play(const AudioClip* clip, float volume = 1, Playback playback = Playback::Once);
    // The same once, at the volume that the player has chosen for all short sounds.
    static Sound PlayEffect(const AudioClip* clip, float volume = 1) { return Play(clip, EffectVolume() * volume); }
    // 0 until the settings say otherwise.
    static float EffectVolume();
    static void SetEffectVolume(float volume);
    // Plays what is added to it, in the place of the queue before; none ends that.
    static void PlayQueue(std::shared_ptr<SoundQueue> queue);
    // How many frames a second a queue takes, or 0 when nobody hears it.
    static int QueueFrequency();
    // Raised for every sound that starts.
    static Event<const Sound&, Playback>& Started();

    // Once a frame.
    static void Update();

    // The device is opened for the first sound.
    static void EnableOutput();
    static void Close();
};

}  // namespace engine
