#pragma once

#include "engine/core/Color.h"
#include "engine/core/Geometry.h"
#include "equation/cards/SumBracket.h"

namespace board {

// The outline round a bracketed sum: a soft bubble that breathes, or rigid armour.
// It follows its sum, which owns it, and is known to CardFuncBracket for as long as that sum is being drawn.
// A change of look is a cross-fade of half a second.
class Bracket final : public equation::SumBracket {
public:
    enum class State { Alone, Interacting };  // with the dragged card

    // A rule's fade also forces the armour on or off; a sum's gives way to that.
    enum class FadeBy { Sum, Rule };

    // The bracket of a sum; none for no sum, and until a bracketed sum is first drawn.
    static Bracket* Of(const equation::CardGroupAdd* sum);

    using SumBracket::SumBracket;
    Bracket(const Bracket&) = delete;
    Bracket& operator=(const Bracket&) = delete;
    ~Bracket() override;

    engine::Vector2 GetPos() const { return m_Where.Position(); }
    engine::Vector2 GetCenterPos() const { return m_Where.Center(); }
    engine::Vector2 GetDownRightCorner() const { return {m_Where.XMax(), m_Where.YMax()}; }
    // To the nearest of three points on the middle line, so that a long bubble draws cards in along its length.
    float GetMinSqrDistToPos(engine::Vector2 point) const;
    bool CanFadeFromGroupCompute(GraphicStyle target) const;
    // `rect` as a bubble swells and shrinks it now.
    static engine::Rect ComputeBreathingMvt(const engine::Rect& rect);

    void SetParams(const engine::Rect& where, engine::Color color);
    void StartTextureFading(GraphicStyle target, FadeBy by);
    void FollowSum(GraphicStyle wanted) override;
    void Draw() override;

    static constexpr float m_distMinToInteract = 300;
    static constexpr float m_TextureFadingDuration = 0.5f;

    engine::Rect m_Where;
    engine::Color m_Color;
    engine::Rect m_KillZoneRect;   // the top right corner, where a tap bursts the bubble
    engine::Rect m_BreathingRect;  // where it was last drawn, in device pixels
    State m_currentState = State::Alone;
    // Further apart for leaving than for entering, so that a card on the rim doesn't flicker.
    float m_distToAbsorb = 100;
    float m_distToRelease = 120;
    bool m_IgnoreTextureFading = false;  // a rule holds the sum's own fades back
    bool m_IsTextureFading = false;

private:
    friend class CardFuncBracket;

    void DrawFade();
    void DrawLook(GraphicStyle style, const engine::Rect& device, engine::Color color) const;

    GraphicStyle m_FadeToStyle = GraphicStyle::Bubble;
    float m_TextureFadingTimer = 0;
    bool m_IsRegistered = false;
};

}  // namespace board
