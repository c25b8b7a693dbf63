#pragma once

#include "actions/ActionParallel.h"
#include "board/animations/ActionCardBase.h"
#include "engine/core/Geometry.h"

namespace board {

// Rearranges a product: it is hidden while copies of its cards fly to their places in a new product,
// which then takes its place, on the board or among the floating cards, and becomes the action's card.
// On any other card it does nothing. It and its two kinds are for moves to come; none of today plays them.
class ActionAnimRearrange : public ActionCardScript {
public:
    void StartAction() override;
    void EndAction() override;

protected:
    // The new product, laid out where it is going to be, and who flies where.
    struct Plan {
        equation::CardGroupMult* product = nullptr;
        equation::CardList travellers;
        equation::CardList places;
    };

    ActionAnimRearrange(equation::Card* product, float seconds);

    virtual Plan MakePlan(const equation::CardGroupMult& product) const = 0;

private:
    bool Step() override { return m_ActPara.DoAction(); }
    void Fly(equation::Card* copy, const equation::Card* place);

    float m_Duration;
    bool m_WasFloating;
    equation::CardGroupMult* m_GpMFinal = nullptr;
    equation::CardList m_LCardInGp;  // The flying copies.
    actions::ActionParallel m_ActPara;
};

// Moves the numbers of a product to its front, in a second.
class ActionAnimMoveNumGpMultOnLeft : public ActionAnimRearrange {
public:
    explicit ActionAnimMoveNumGpMultOnLeft(equation::Card* product) : ActionAnimRearrange(product, 1) {}

private:
    Plan MakePlan(const equation::CardGroupMult& product) const override;
};

// Gives a product the order of another, `offset` away from where it is.
// A card that the other product lacks takes the first place that is left over.
class ActionAnimReOrder : public ActionAnimRearrange {
public:
    ActionAnimReOrder(equation::Card* product, const equation::CardGroupMult* newOrder, float seconds = 1,
                      engine::Vector2 offset = {})
        : ActionAnimRearrange(product, seconds), m_NewOrder(newOrder), m_Decalage(offset) {}

private:
    Plan MakePlan(const equation::CardGroupMult& product) const override;

    const equation::CardGroupMult* m_NewOrder;
    engine::Vector2 m_Decalage;
};

// Lays `card` out with its corner and zoom on screen those of `model`, moved by `offset`.
void LayOutOver(equation::Card* card, const equation::Card* model, engine::Vector2 offset = {});

}  // namespace board
