#pragma once

#include <string>

#include "actions/Stopwatch.h"
#include "board/RunningLevel.h"
#include "engine/core/Color.h"
#include "engine/core/Geometry.h"

namespace engine {
class Texture;
}

namespace board {

// A sentence in a framed box. Places are in reference units.
struct Speech {
    static constexpr float kDefaultTop = -1;  // 200 above the bottom of the screen

    std::string key;  // of a text in the player's language
    float duration = actions::kForever;
    engine::Color color = engine::Color::White();
    float xOffset = 0;  // of the text's middle: from the middle of the screen when centred, else from its left edge
    float top = kDefaultTop;
    int fontSize = 3;  // at most 3
    bool isCentered = true;
    float border = 1;  // in device pixels
};

// The second edition's companion in the bottom left corner, who reacts to moves, and its speech box.
// The first edition uses the speech box alone: its screens call UpdateTextDisplay and DrawSpeech.
// There is one for the whole process. Left alone it idles and says nothing.
class MthDecorAvatar {
public:
    using State = AvatarState;

    static MthDecorAvatar& GetInstance();

    State CurrentState() const { return m_CurState; }
    bool IsSpeaking() const { return !m_Speech.key.empty(); }
    // None before the first Start.
    const engine::Texture* GetCurStateTex() const;

    void Start() { GoToState(State::Idle); }
    // Every state but Idle goes back to Idle by itself.
    void GoToState(State state);
    // Puts its mouth on the card, until it leaves the state Kill0.
    void SetPosOnCard(const equation::Card* card);
    void ResetPos() { m_AvatarDisplayOffsetPos = {}; }

    // What that speech's frame would cover, in device pixels.
    static engine::Rect FrameOf(const Speech& speech);
    void SetText(Speech speech);
    // The text goes in the next fixed step.
    void HideText();

    // Avatar and speech.
    void FixedUpdate();
    void OnGUI() const;
    // The speech alone.
    void UpdateTextDisplay();
    void DrawSpeech() const;

    bool m_ShowAvatar = true;

private:
    State m_CurState = State::Idle;
    bool m_IsStarted = false;
    actions::FixedStopwatch m_StateClock;
    engine::Vector2 m_AvatarDisplayOffsetPos;  // (0, 0) stands for its corner
    Speech m_Speech;
    actions::FixedStopwatch m_SpeechClock;
};

}  // namespace board
