#include "engine/media/VideoPlayer.h"

#include <algorithm>
#include <atomic>
#include <exception>
#include <vector>

#include "engine/app/RealTime.h"
#include "engine/audio/Audio.h"
#include "engine/core/Time.h"
#include "engine/files/Files.h"
#include "engine/media/Film.h"
#include "engine/tasks/Waits.h"
#include "engine/web/Web.h"

namespace engine {
namespace {

// How much sound is ready for the card, and the least and the most that is made at a time.
constexpr float kSecondsAhead = 0.4f;
constexpr float kFewestSeconds = 0.1f;
constexpr float kMostSeconds = 1;

int FramesOf(float seconds, int frequency) {
    return RoundToInt(seconds * static_cast<float>(frequency));
}

void AddSound(SoundQueue& sound, Film& film, int frameCount, int frequency, float volume) {
    std::vector<float> samples(2 * static_cast<std::size_t>(frameCount));
    samples.resize(2 * static_cast<std::size_t>(film.ReadSound(samples.data(), frameCount, frequency)));
    for (float& sample : samples) sample *= volume;
    sound.Add(samples);
}

Task<std::string> Fetch(std::string url) {
    if (!url.starts_with("http://") && !url.starts_with("https://")) co_return Files::Read(url);
    WebResponse answer = co_await Web::Send({.url = url});
    co_return std::move(answer.body);
}

}  // namespace

void VideoPlayer::SetUrl(std::string url) {
    Stop();
    m_Url = std::move(url);
    m_Film.reset();
}

void VideoPlayer::Play() {
    m_IsWanted = true;
    if (m_IsPlaying || m_IsOpening) return;
    m_Film ? Begin() : void(OpenAndPlay());
}

Task<> VideoPlayer::OpenAndPlay() {
    struct Opening {
        std::string bytes;
        std::shared_ptr<Film> film{};
        std::shared_ptr<SoundQueue> sound{};
        std::exception_ptr failure{};
        std::atomic<bool> isDone = false;
    };
    m_IsOpening = true;
    const std::string url = m_Url;
    std::string failure;
    try {
        const auto opening = std::make_shared<Opening>(co_await Fetch(url));
        const Subscription patience = RealTime::Keep();
        m_Frequency = Audio::QueueFrequency();
        m_Crew.Post([opening, frequency = m_Frequency, volume = m_Volume] {
            try {
                opening->film = std::make_shared<Film>(std::move(opening->bytes));
                if (frequency > 0 && opening->film->HasSound()) {
                    // The clock starts when this is there, or the film would begin in silence.
                    opening->sound = std::make_shared<SoundQueue>();
                    AddSound(*opening->sound, *opening->film, FramesOf(kSecondsAhead, frequency), frequency, volume);
                }
            } catch (...) {
                opening->failure = std::current_exception();
            }
            opening->isDone = true;
        });
        co_await WaitUntil([opening] { return opening->isDone.load(); });
        if (opening->failure) std::rethrow_exception(opening->failure);
        m_Film = opening->film;
        m_Sound = opening->sound;
    } catch (const Error& error) {
        failure = error.what();
    }
    m_IsOpening = false;
    if (url != m_Url) m_Film.reset();
    if (!m_IsWanted) co_return;
    if (url != m_Url) co_return Play();
    if (!m_Film) co_return errorReceived(*this, failure);
    Begin();
}

void VideoPlayer::Begin() {
    if (m_Target && m_Seconds == 0) m_Target->SetSource(m_Film);
    if (m_Seconds >= Length()) m_Seconds = 0;
    m_Start = Time::RealTime() - m_Seconds;
    m_IsPlaying = true;
    if (m_Sound) Audio::PlayQueue(m_Sound);
    started(*this);
}

void VideoPlayer::Pause() {
    m_IsWanted = false;
    if (!m_IsPlaying) return;
    m_Seconds = Seconds();
    m_IsPlaying = false;
    Audio::PlayQueue(nullptr);
}

// The sound can't go back, so the film is opened anew.
void VideoPlayer::Stop() {
    Pause();
    m_Seconds = 0;
    m_Sound.reset();
    m_Film.reset();
}

void VideoPlayer::StepForward() {
    if (!m_Film) return;
    Pause();
    m_Seconds = std::min(m_Seconds + 1 / m_Film->FramesPerSecond(), Length());
}

float VideoPlayer::Seconds() const {
    return m_IsPlaying ? std::min(Time::RealTime() - m_Start, Length()) : m_Seconds;
}

float VideoPlayer::Length() const {
    return m_Film ? m_Film->Length() : 0;
}

void VideoPlayer::Update() {
    if (!m_Film) return;
    if (m_Target) m_Target->ShowAt(Seconds());
    if (!m_IsPlaying) return;
    MakeSound();
    if (Seconds() < Length()) return;
    Pause();
    loopPointReached(*this);
}

void VideoPlayer::MakeSound() {
    if (!m_Sound) return;
    // All that is missing at once: where frames are rare, a little for each would be late for ever.
    const int missing = FramesOf(kSecondsAhead, m_Frequency) - m_Sound->FramesAhead();
    if (missing < FramesOf(kFewestSeconds, m_Frequency) || m_IsMakingSound->exchange(true)) return;
    const int count = std::min(missing, FramesOf(kMostSeconds, m_Frequency));
    m_Crew.Post([film = m_Film, sound = m_Sound, isMaking = m_IsMakingSound, count, frequency = m_Frequency,
                 volume = m_Volume] {
        AddSound(*sound, *film, count, frequency, volume);
        *isMaking = false;
    });
}

}  // namespace engine
