#pragma once

#include "actions/ActionBase.h"

namespace board {

class CardLineHistory;

// Slams a stamp of approval on the board: it comes down from the size of the screen, ever faster.
// It stays until the panel has ended the level. Once stopped it no longer needs the panel.
class ActionStamp : public actions::EndsOneStepLater<> {
public:
    explicit ActionStamp(const CardLineHistory& panel) : m_History(panel) {}

    bool OnGUI() override;

private:
    bool Step() override;

    const CardLineHistory& m_History;
    float m_Speed = 1;
    float m_Timer = 0;
    bool m_Done = false;  // the thud has sounded
};

}  // namespace board
