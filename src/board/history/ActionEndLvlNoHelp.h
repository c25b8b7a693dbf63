#pragma once

#include "actions/ActionBase.h"

namespace board {

class CardLineHistory;

// The review after the finish button: pulls the shutter down, then ticks the player's lines one by one and stops
// at the first wrong one. Lines that an earlier review has marked are passed over. If the panel has checked
// the lines as they came, only the last is looked at. The player can't work the shutter meanwhile.
class ActionEndLvlNoHelp : public actions::EndsOneStepLater<> {
public:
    explicit ActionEndLvlNoHelp(CardLineHistory& panel);

    void EndAction() override;

    bool m_EqtFinalResult = false;

private:
    enum class ActionStep { ShowHist, PosHist, CheckList };

    bool Step() override;
    void PullDown();
    void ScrollBack();
    bool CheckList();
    bool ScrollToTile();
    void NextTile();
    bool CheckEqt(int index);
    // The scroll position at which the present tile is the lowest in view.
    float ScrollGoal() const;

    CardLineHistory& m_History;
    ActionStep m_Step = ActionStep::ShowHist;
    int m_index;
    float m_Timer = 0;
    bool m_EqtChecked = false;  // the present tile, by this review
};

}  // namespace board
