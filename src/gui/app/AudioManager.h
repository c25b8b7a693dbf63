#pragma once

#include <string>
#include <string_view>

#include "engine/audio/Audio.h"

namespace gui {

// Plays the one looping music and the short sounds, at the player's two volumes.
// Clips are named by resource path; a missing one is silence. Both outlast a scene change.
// The volumes are 0 until the settings add theirs. It needs no scene and no sound card.
class AudioManager {
public:
    static inline bool musicEnabled = true;
    static inline bool soundEffectEnabled = true;

    static float MusicVol();
    static float SoundEffectVol();
    // For the debug overlay.
    static std::string ToString();

    // The result stays within 0 and 1; what is left below 0.05 becomes silence.
    static void AddMusicVol(float step);
    static void AddSoundEffectVol(float step);

    // Music that is already playing goes on untouched.
    static void PlayMusic(std::string_view clip, float volume = 1);
    static void StopMusic();
    // The handle can stop the sound early; it is empty when nothing plays.
    static engine::Sound PlayClip2D(std::string_view clip, float volume = 1);
};

}  // namespace gui
