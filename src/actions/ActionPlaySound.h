#pragma once

#include <memory>
#include <string>

#include "actions/ActionBase.h"
#include "actions/Stopwatch.h"
#include "engine/audio/Audio.h"

namespace actions {

// Plays a sound once, in the first fixed step after its delay, and ends there; the sound plays on.
// A missing clip is silence.
class ActionPlaySound : public ActionBase {
public:
    explicit ActionPlaySound(std::string soundName, float volume = 1, float delay = 0);

    static std::shared_ptr<ActionPlaySound> CreatePlaySoundDefault(std::string soundName);

    void StartAction() override { m_Clock.Restart(); }
    bool DoAction() override;
    // Cuts the sound short.
    void EndAction() override { m_SoundSource.Stop(); }

private:
    std::string m_SoundName;
    float m_Volume;
    float m_WaitLength;
    FixedStopwatch m_Clock;
    engine::Sound m_SoundSource;
};

}  // namespace actions
