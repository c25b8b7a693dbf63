#pragma once

#include "actions/ActionBase.h"
#include "actions/Stopwatch.h"
#include "equation/cards/CardFwd.h"

namespace board {

// Eyes that peep out of a box, look about for a few seconds and go, never twice in the same way.
// Hang it on the box's m_ActionDraw: it advances and ends in drawing.
class ActionCaisseEyes : public actions::ActionBase {
public:
    explicit ActionCaisseEyes(const equation::CardElementString* box) : m_LaCaisse(box) {}

    void StartAction() override;
    bool OnGUI() override;
    void EndAction() override { m_Step = kIdle; }

private:
    static constexpr int kIdle = -1;

    int ComputeNextStep() const;

    const equation::CardElementString* m_LaCaisse;
    int m_Step = kIdle;  // the frame shown
    float m_DelayBeforeNext = 0;
    actions::Stopwatch m_Clock;
};

}  // namespace board
