#pragma once

#include "play/win/ActionAnimWinSousLevel.h"

namespace play {

// An ending that needs no result: the box flies to the middle, draws in every other term, and chews.
// OnGUI answers false once it has. The play screen doesn't use it, since every level has a best solution.
class ActionAnimWinSousLevel1 : public ActionAnimWinSousLevel {
public:
    void StartAction() override;
    bool OnGUI() override;

private:
    enum class State { Goto, FirstWait, AttractFood, Eat, Wait };

    actions::ActionPtr CreateActionAttractFood() const;

    State m_State = State::Wait;
    actions::ActionPtr m_ActionGoto;
    actions::ActionPtr m_ActionAttractFood;
    actions::ActionPtr m_ActionBlurp;
};

}  // namespace play
