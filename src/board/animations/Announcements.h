#pragma once

#include <functional>
#include <string>
#include <utility>

#include "actions/ActionSerie.h"
#include "actions/ActionShowTexture.h"
#include "actions/Stopwatch.h"

namespace board {

// A speech bubble over the first box. It ends after its time, or at a press in the middle 70 % of the screen.
// It may have to wait at first, and doesn't come at all to a player who has made a move by then.
class ActionBulleTuto : public actions::EndsOneStepLater<> {
public:
    static constexpr float kUntilTap = -1;

    // The message is in the player's language already.
    ActionBulleTuto(
        std::string message, float seconds, std::function<bool()> mustWait = [] { return false; })
        : m_Message(std::move(message)), m_Duration(seconds), m_MustWait(std::move(mustWait)) {}

    void StartAction() override;
    bool OnGUI() override;

private:
    bool Step() override;
    void Show();
    void FindPlace();
    // As far as the speaker's rim.
    void DrawTail(engine::Color paper, engine::Vector2 shift) const;

    std::string m_Message;
    float m_Duration;
    std::function<bool()> m_MustWait;
    bool m_IsShown = false;
    engine::Vector2 m_Screen;  // In which it has its place.
    engine::Rect m_RctBulle;
    engine::Rect m_Speaker;
    actions::Stopwatch m_Clock;
};

// The banner that announces a newly learned move: it fades in, stays for two seconds with its caption, and fades out.
class ActionNewPower : public actions::ActionBase {
public:
    void StartAction() override { m_Clock.Restart(); }
    bool DoAction() override;
    bool OnGUI() override;

private:
    actions::Stopwatch m_Clock;
};

// Shows the sign for one tap or two around a point of the reference screen for a while, with a tick.
class ActionShowTap : public actions::ActionShowTexture {
public:
    enum class TapType { SingleTap, DoubleTap };

    ActionShowTap(engine::Vector2 centre, TapType type, float seconds);

    void StartAction() override;
};

// An angle for a button that wants attention: it wiggles, rests, and starts over, without end.
class ActionBtPhoto : public actions::ActionBase {
public:
    void StartAction() override;
    bool DoAction() override;

    float m_Angle = 0;  // degrees

private:
    actions::ActionSerie m_ActS;
};

}  // namespace board
