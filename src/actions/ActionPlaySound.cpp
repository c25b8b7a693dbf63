/*
 * Waits out the delay on a clock that StartAction restarts, then plays the clip and ends. The
 * sound it keeps lets a later EndAction stop it.
 */
#include "actions/ActionPlaySound.h"

#include <utility>

#include "gui/app/AudioManager.h"

namespace actions {

ActionPlaySound::ActionPlaySound(std::string soundName, float volume, float delay)
    : m_SoundName(std::move(soundName)), m_Volume(volume), m_WaitLength(delay) {}

std::shared_ptr<ActionPlaySound> ActionPlaySound::CreatePlaySoundDefault(std::string soundName) {
    return Make<ActionPlaySound>(std::move(soundName));
}

bool ActionPlaySound::DoAction() {
    if (!m_Clock.Passed(m_WaitLength)) return true;
    m_SoundSource = gui::AudioManager::PlayClip2D(m_SoundName, m_Volume);
    return false;
}

}  // namespace actions
