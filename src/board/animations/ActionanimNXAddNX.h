#pragma once

#include <memory>

#include "actions/ActionSerie.h"
#include "board/animations/ActionCardBase.h"

namespace board {

class ActionAnimReOrder;

// Merges two like terms: both take the order of the result, the dragged one settles on the other,
// and their two numbers part, come together again and melt into the result's number.
// It blocks input all the while, and at its end clears away all floating cards. For moves to come; none of today plays
// it.
class ActionanimNXAddNX : public ActionCardScript {
public:
    // `dragged` is the floating copy of `term`; `snapped` is the other term, or one of its factors.
    ActionanimNXAddNX(equation::Card* term, equation::Card* dragged, equation::Card* snapped,
                      equation::CardGroupMult* result);

    // The card as a product with a number among its factors: a hidden 1, if it has none. Takes the card's place.
    static equation::Card* TransformToMult(equation::Card* card);

    void StartAction() override;
    void EndAction() override;

private:
    bool Step() override;
    void SettleDraggedTerm();
    void MeltNumbers();

    equation::Card* m_OriginalCard;
    equation::Card* m_CardDrag;
    equation::Card* m_CardSnap;
    equation::CardGroupMult* m_Result;
    std::shared_ptr<ActionAnimReOrder> m_SnapReorder;
    std::shared_ptr<ActionAnimReOrder> m_DragReorder;
    actions::ActionSerie m_ActSerie;
};

}  // namespace board
