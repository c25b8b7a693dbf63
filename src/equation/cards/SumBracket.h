#pragma once

#include "equation/cards/CardFwd.h"

namespace equation {

// The outline round a bracketed sum, as far as the sum and the algebra know it: a soft bubble or rigid armour.
// The board derives the bracket that it draws from this, and hands it out through CardHost::MakeBracket.
// Its sum owns it.
class SumBracket {
public:
    enum class GraphicStyle { Bubble, Armored };

    explicit SumBracket(CardGroupAdd* sum = nullptr) : m_Mcga(sum) {}
    virtual ~SumBracket() = default;

    bool IsArmored() const { return GetCurrentStyle() == GraphicStyle::Armored; }
    GraphicStyle GetCurrentStyle() const { return m_ForceArmoredStyle ? GraphicStyle::Armored : m_currentStyle; }

    void SetArmoredStyle(bool isArmored) { m_currentStyle = isArmored ? GraphicStyle::Armored : GraphicStyle::Bubble; }

    // Called each time the sum is about to be drawn: the bracket registers with its renderer, takes the sum's
    // rectangle and colour, and starts to fade if `wanted` isn't its style. The sum sets the style afterwards.
    virtual void FollowSum(GraphicStyle wanted) = 0;

    // Called after the sum's terms have been drawn.
    virtual void Draw() = 0;

    CardGroupAdd* m_Mcga;
    GraphicStyle m_currentStyle = GraphicStyle::Bubble;
    bool m_ForceArmoredStyle = false;
    bool m_DoUpdateDisplay = false;  // set by the sum at each draw, cleared by the renderer
    bool m_FreezeBubbleAnim = false;
};

}  // namespace equation
