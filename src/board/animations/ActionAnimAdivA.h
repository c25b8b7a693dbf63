#pragma once

#include "actions/ActionSerie.h"
#include "board/animations/ActionCardBase.h"

namespace board {

// A card dropped on an equal numerator: the two tilt apart and whirl away while a 1 grows out of their middle.
// The 1 replaces the numerator at the start and shows at the end.
// It all plays where the layout is going to put the numerator, so predict the layout first.
class ActionAnimAdivA : public ActionCardScript {
public:
    ActionAnimAdivA(equation::Card* numerator, equation::Card* dragged);

    void StartAction() override;
    void EndAction() override;

private:
    bool Step() override { return m_ActSerie.DoAction(); }
    void BuildDance();

    equation::Card* m_CardNumOriginal;
    equation::Card* m_CardNum;  // Its floating copy.
    equation::Card* m_CardDrag;
    equation::Card* m_GrowingOne = nullptr;
    equation::Card* m_OneInTree = nullptr;
    actions::ActionSerie m_ActSerie;
};

}  // namespace board
