#pragma once

#include "actions/ActionParallel.h"
#include "board/animations/ActionCardBase.h"

namespace board {

// A zero swallows the other cards of its product one by one, spinning, and then vanishes itself.
// The product leaves the equation at the start; if it was alone on its side, a 0 takes its place and shows at the end.
// It runs on the zero.
class ActionAnimKillZero : public ActionCardScript {
public:
    ActionAnimKillZero(equation::Card* zero, equation::CardGroup* product);

    void StartAction() override;
    void EndAction() override;

private:
    bool Step() override { return m_ActPara.DoAction(); }
    actions::ActionPtr SwallowOtherCards();
    void TakeProductOut();

    equation::CardGroup* m_CardToKill;
    equation::Card* m_ZeroClone;
    equation::CardList m_Swallowed;  // their copies
    equation::Card* m_ZeroLeftBehind = nullptr;
    actions::ActionParallel m_ActPara;
};

}  // namespace board
