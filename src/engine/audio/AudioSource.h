#pragma once

#include "engine/audio/Audio.h"
#include "engine/scene/Component.h"

namespace engine {

// A sound that belongs to an object: it falls silent when it is switched off, goes, or gets another clip.
// Left alone it has no clip, and plays only when it is told to.
class AudioSource final : public Component {
public:
    const AudioClip* Clip() const { return m_Clip; }
    bool IsPlaying() const { return m_Sound.IsPlaying(); }

    void SetClip(const AudioClip* clip) {
        if (std::exchange(m_Clip, clip) != clip) Stop();
    }
    // From the beginning.
    void Play() {
        Stop();
        if (IsRunning()) m_Sound = Audio::Play(m_Clip, m_Volume, m_Loops ? Playback::Loop : Playback::Once);
    }
    void Stop() { m_Sound.Stop(); }

    float m_Volume = 1;
    bool m_PlayOnEnable = false;
    // Then it is the one loop that plays, as music does.
    bool m_Loops = false;

private:
    void OnEnable() override {
        if (m_PlayOnEnable) Play();
    }
    void OnDisable() override { Stop(); }

    const AudioClip* m_Clip = nullptr;
    Sound m_Sound;
};

}  // namespace engine
