#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <optional>

#include "engine/audio/Limiter.h"
#include "engine/audio/SoundQueue.h"

struct Mix_Chunk;

namespace engine {

class AudioClip;

// The open sound card. Short sounds are decoded once and kept; the loop is streamed from its file.
// Nothing is cut off: what is stopped fades out, and a new loop waits for that. Only Audio talks to it.
class Speaker {
public:
    // Where a sound plays. The turn tells it from a later sound that has taken over the same line.
    struct Channel {
        int line = 0;
        int turn = 0;
    };

    // None, with a log line, without a sound card.
    static std::unique_ptr<Speaker> Open();
    Speaker(const Speaker&) = delete;
    ~Speaker();

    std::optional<Channel> Play(const AudioClip& clip, float volume);
    // It starts in a later Update if the loop before it is still fading out.
    Channel Loop(const AudioClip& clip, float volume);
    void SetVolume(Channel channel, float volume);
    void Stop(Channel channel);
    // In the place of the one before; none ends that. The speaker's frequency is the queue's.
    void SetQueue(std::shared_ptr<SoundQueue> queue);
    static int Frequency();
    // Mutes all, and then pauses the loop.
    void SetQuiet(bool quiet);
    void Update();

private:
    static constexpr int kEffectLines = 32;
    static constexpr int kLoopLine = kEffectLines;
    struct Stream;

    Speaker();
    // The last stage, on the sound card's thread.
    static void Finish(void* speaker, std::uint8_t* samples, int byteCount);
    Channel Occupy(int line) { return {line, ++m_Turns[line]}; }
    bool IsCurrent(Channel channel) const { return m_Turns[channel.line] == channel.turn; }

    std::map<const AudioClip*, Mix_Chunk*> m_Decoded;
    std::unique_ptr<Stream> m_Loop;
    const AudioClip* m_NextLoop = nullptr;
    float m_LoopVolume = 1;
    bool m_IsQuiet = false;
    std::mutex m_QueueMutex;
    std::shared_ptr<SoundQueue> m_Queue;
    std::shared_ptr<SoundQueue> m_EndingQueue;  // the one before, for a last moment
    Limiter m_Limiter;
    std::array<int, kEffectLines + 1> m_Turns{};
};

}  // namespace engine
