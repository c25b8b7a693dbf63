#pragma once

#include "actions/ActionBase.h"
#include "actions/Stopwatch.h"
#include "equation/cards/CardFwd.h"

namespace board {

// Pulses the signs between a group's cards, to show why a move was refused. They end plain and at their own size.
class ActionAnimSign : public actions::EndsOneStepLater<> {
public:
    ActionAnimSign(equation::CardGroup* group, float seconds) : m_GP(group), m_Duration(seconds) {}

    void StartAction() override;
    void EndAction() override;

private:
    bool Step() override;

    equation::CardGroup* m_GP;
    float m_Duration;
    actions::Stopwatch m_Clock;
};

}  // namespace board
