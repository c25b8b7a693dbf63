#pragma once

#include <memory>
#include <string>

namespace engine {

// One thing to say aloud.
struct Utterance {
    std::string text;
    // A language such as "fr", or a culture such as "fr-FR"; empty for the user's own.
    std::string language{};
    // From -100 to 100. 0 is the user's usual rate.
    int rate = 0;

    bool operator==(const Utterance&) const = default;
};

class ISpeech {
public:
    virtual ~ISpeech() = default;
    // In place of what is being said. It never waits; an empty text only brings silence.
    virtual void Say(const Utterance& utterance) = 0;
};

// The desktop's speech service. It is looked for at the first word, on a thread of its own, and a machine without one
// stays silent. The game isn't linked to its library.
class SpeechDispatcher : public ISpeech {
public:
    SpeechDispatcher();
    ~SpeechDispatcher() override;

    void Say(const Utterance& utterance) override;

private:
    struct Mailbox;

    std::shared_ptr<Mailbox> m_Mailbox;
};

}  // namespace engine
