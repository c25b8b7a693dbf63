#pragma once

#include <atomic>
#include <memory>
#include <string>

#include "engine/core/Event.h"
#include "engine/media/MovingPicture.h"
#include "engine/tasks/Task.h"

namespace engine {

class Film;
class SoundQueue;

// Plays a film with its sound on a moving picture. It is fetched and opened when it is first played, while the program
// goes on. Left alone it does nothing; switched off, it pauses.
class VideoPlayer : public Component {
public:
    // Where the film shows.
    void SetTarget(MovingPicture& target) { m_Target = target; }
    // An address of http or https, or the path of a file.
    void SetUrl(std::string url);
    void Play();
    void Pause();
    // Back to the start.
    void Stop();
    void StepForward();

    // How loud its sound is made, from 0 to 1.
    float m_Volume = 1;

    const std::string& Url() const { return m_Url; }
    // From the first picture on.
    bool IsPlaying() const { return m_IsPlaying; }
    float Seconds() const;
    // 0 before it is open.
    float Length() const;

    Event<VideoPlayer&> started;
    // At its end, where it then stands still.
    Event<VideoPlayer&> loopPointReached;
    Event<VideoPlayer&, const std::string&> errorReceived;

protected:
    void Update() override;
    void OnDisable() override { Pause(); }

private:
    Task<> OpenAndPlay();
    void Begin();
    void MakeSound();

    Ref<MovingPicture> m_Target;
    std::string m_Url;
    std::shared_ptr<Film> m_Film;
    bool m_IsOpening = false;
    // Whether it shall play once it is open.
    bool m_IsWanted = false;
    bool m_IsPlaying = false;
    // Where it stands while it doesn't play, and else when it would have begun.
    float m_Seconds = 0;
    float m_Start = 0;
    std::shared_ptr<SoundQueue> m_Sound;
    const std::shared_ptr<std::atomic<bool>> m_IsMakingSound = std::make_shared<std::atomic<bool>>(false);
    int m_Frequency = 0;
    // One thread opens the film and then reads its sound.
    Crew m_Crew{1};
};

}  // namespace engine
