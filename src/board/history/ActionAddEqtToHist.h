#pragma once

#include "actions/ActionBase.h"
#include "engine/core/Geometry.h"

namespace equation {
class CardLine;
}

namespace board {

class CardLineHistory;

// Flies a copy of the live line up into the history panel, where it becomes the newest tile.
// If the panel has refused it, a cross wobbles over its equal sign instead.
// Once stopped it no longer needs the panel.
class ActionAddEqtToHist : public actions::EndsOneStepLater<> {
public:
    enum class Verdict { Taken, Refused };

    ActionAddEqtToHist(CardLineHistory& panel, Verdict verdict);

    bool IsFlying() const { return m_DoAction && !m_IsRefused; }

    void StartAction() override;
    bool OnGUI() override;

    equation::CardLine* const m_Eqt;
    const int m_Place;  // of the line's stored copy in the undo stack

private:
    bool Step() override;
    bool Wobble();
    void Land();

    CardLineHistory& history;
    const bool m_IsRefused;
    engine::Rect m_WrongRect;
    float m_Timer = 0;
};

}  // namespace board
