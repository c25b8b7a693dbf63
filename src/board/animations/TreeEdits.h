#pragma once

#include "board/LevelFunc.h"
#include "board/animations/ActionCardBase.h"
#include "engine/core/Geometry.h"
#include "equation/cards/CardGroup.h"

// Changes to the equation that must come at a certain moment of an animation.
// Each makes its change in its first step and ends there.
namespace board {

// Appends the card to a side of the live equation. It shows at `where` until the board is laid out.
class ActionCardAddToBoard : public ActionCardBase {
public:
    ActionCardAddToBoard(equation::Card* card, engine::Vector2 where, LevelFunc::Side side,
                         bool sign = equation::kAdded)
        : ActionCardBase(card), m_Where(where), m_Side(side), m_IsPositiv(sign) {}

    bool DoAction() override;

private:
    engine::Vector2 m_Where;
    LevelFunc::Side m_Side;
    bool m_IsPositiv;
};

// Appends the card to a bubble. It shows at `where` until the board is laid out.
class ActionCardAddToBubble : public ActionCardBase {
public:
    ActionCardAddToBubble(equation::Card* card, engine::Vector2 where, equation::CardGroupAdd* bubble,
                          bool sign = equation::kAdded)
        : ActionCardBase(card), m_Where(where), m_McgaBubble(bubble), m_IsPositiv(sign) {}

    bool DoAction() override;

private:
    engine::Vector2 m_Where;
    equation::CardGroupAdd* m_McgaBubble;
    bool m_IsPositiv;
};

// Appends the card to any group, and leaves its place as it is.
class ActionAddToGroup : public ActionCardBase {
public:
    ActionAddToGroup(equation::Card* card, bool sign, equation::CardGroup* group)
        : ActionCardBase(card), m_Group(group), m_IsPositiv(sign) {}

    // Appends the card to a sum at once, and shows it where its own place says. Any other card takes none.
    static void AddToSide(equation::Card* card, equation::Card* side, bool sign = equation::kAdded);

    bool DoAction() override;

private:
    equation::CardGroup* m_Group;
    bool m_IsPositiv;
};

// The new card takes the old one's entry, sign, place and zoom. Nothing happens to a card without a parent.
class ActionCardReplace : public ActionCardBase {
public:
    ActionCardReplace(equation::Card* oldCard, equation::Card* newCard) : ActionCardBase(oldCard), m_NewCard(newCard) {}

    bool DoAction() override;

private:
    equation::Card* m_NewCard;
};

// The same, with the new card first; and a group below a side that then holds nothing else gives way to it.
class ActionCardReplaceOnBoard : public ActionCardBase {
public:
    ActionCardReplaceOnBoard(equation::Card* newCard, equation::Card* replacedCard)
        : ActionCardBase(newCard), m_ReplacedCard(replacedCard) {}

    bool DoAction() override;

private:
    equation::Card* m_ReplacedCard;
};

// Takes the card out of its group. A bubble that it leaves empty may then be simplified away.
class ActionCardDestroy : public ActionCardBase {
public:
    explicit ActionCardDestroy(equation::Card* card) : ActionCardBase(card) {}

    bool DoAction() override;
};

}  // namespace board
