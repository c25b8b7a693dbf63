#pragma once

#include <memory>

#include "actions/ActionShowTexture.h"
#include "engine/core/Geometry.h"
#include "equation/cards/CardFwd.h"

namespace rules {

// The opening on a bracket's edge through which a factor goes in or comes out:
// on the top edge for one that multiplies the terms, on the bottom edge for one that divides them.
// It stays where the bracket was when it was made, and shows only between Open and Close.
class FactorSlot {
public:
    // `row` is where the factor stands in the terms: kNumerator or kDenominator.
    FactorSlot(equation::CardGroupAdd* sum, bool row);

    equation::CardGroupAdd* Sum() const { return m_ParentAdd; }
    bool IsAbove() const { return m_SlotIsAbove; }
    bool IsOpen() const { return m_ActionShowSlot != nullptr; }
    // The heart of the slot; its picture is twice as large.
    const engine::Rect& Area() const { return m_SlotRect; }
    engine::Rect PictureArea() const;
    // The top left corner of a card that waits in the slot.
    engine::Vector2 CardPlace() const;

    // Grows from its centre, with a sound. Does nothing when it is open.
    void Open();
    // Silent: the slot that takes a card leaves the word to the move.
    void Close();

    static constexpr const char* kShutSound = "Sons/SndEff_Factorization_door_shut";

private:
    equation::CardGroupAdd* m_ParentAdd;
    bool m_SlotIsAbove;
    const engine::Texture* m_TexSlot;
    engine::Rect m_SlotRect;
    std::shared_ptr<actions::ActionShowTexture> m_ActionShowSlot;
};

// A picture that grows from the centre of `area` until it fills it, and stays until it is ended.
std::shared_ptr<actions::ActionShowTexture> MakeGrowingPicture(const engine::Texture* picture, const engine::Rect& area,
                                                               float seconds);

}  // namespace rules
