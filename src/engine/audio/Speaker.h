#pragma once

#include <array>
#include <map>
#include <memory>
#include <optional>

struct Mix_Chunk;

namespace engine {

class AudioClip;

// The open sound card. Short sounds are decoded once and kept; the loop is streamed from its file.
// Only Audio talks to it.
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
    std::optional<Channel> Loop(const AudioClip& clip, float volume);
    void SetVolume(Channel channel, float volume);
    void Stop(Channel channel);
    // A new loop is never paused.
    void SetLoopPaused(bool paused);

private:
    static constexpr int kEffectLines = 32;
    static constexpr int kLoopLine = kEffectLines;
    struct Stream;

    Speaker();
    Channel Occupy(int line) { return {line, ++m_Turns[line]}; }
    bool IsCurrent(Channel channel) const { return m_Turns[channel.line] == channel.turn; }

    std::map<const AudioClip*, Mix_Chunk*> m_Decoded;
    std::unique_ptr<Stream> m_Loop;
    std::array<int, kEffectLines + 1> m_Turns{};
};

}  // namespace engine
