#pragma once

#include "actions/ActionBase.h"
#include "actions/Stopwatch.h"

namespace actions {

// Slides two black bars in from the top and the bottom of the screen.
// They stay until StartDisappearing; the action ends when they are gone. For scenes to come; none of today plays it.
class ActionFakeCinemaScreen : public ActionBase {
public:
    enum class State { Invisible, Appearing, Visible, Disappearing };

    State CurrentState() const { return m_State; }

    void StartDisappearing() { Enter(State::Disappearing); }

    void StartAction() override;
    bool DoAction() override;
    bool OnGUI() override;

private:
    void Enter(State state);

    State m_State = State::Invisible;
    FixedStopwatch m_Clock;
    float m_Extent = 0;  // From 0, gone, to 1, fully in.
};

}  // namespace actions
