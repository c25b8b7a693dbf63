#pragma once

#include <memory>

#include "actions/ActionBase.h"
#include "actions/Stopwatch.h"

namespace actions {

// A pause in a series, measured on the fixed-step clock.
// It ends in whichever pass, stepping or drawing, first finds its time over.
// Even a pause of no length lasts until the next fixed step.
class ActionWait : public ActionBase {
public:
    explicit ActionWait(float seconds = 0) : m_WaitLength(seconds) {}

    void StartAction() override { m_Clock.Restart(); }
    bool DoAction() override { return !m_Clock.Passed(m_WaitLength); }
    bool OnGUI() override { return DoAction(); }
    void ToTheEnd() override { m_WaitLength = 0; }

private:
    FixedStopwatch m_Clock;
    float m_WaitLength;
};

// Does nothing and never ends: holds a series where it is until somebody removes it.
class ActionIdle : public ActionBase {
public:
    // One for all who need no handle of their own.
    static const ActionPtr& actionIdle() {
        static const ActionPtr shared = std::make_shared<ActionIdle>();
        return shared;
    }
};

}  // namespace actions
