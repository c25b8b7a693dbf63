#pragma once

#include "actions/Stopwatch.h"
#include "board/animations/ActionCardBase.h"
#include "engine/core/Geometry.h"

// A factor comes and goes by sliding behind its neighbours. These actions only say how far it has slid;
// the product's layout opens and closes the gap.
namespace board {

// The way the card travels.
enum class SlideDirection { Up, Down, Left, Right };

// A factor slides away and fades, and then leaves its product.
// Meanwhile a capsule stands in for it, so no rule can take it for a factor any more.
class ActionAnimKill1 : public ActionCardBase {
public:
    using Direction = SlideDirection;

    ActionAnimKill1(equation::Card* card, Direction direction, float seconds);

    void StartAction() override;
    bool DoAction() override;

private:
    Direction m_Direction;
    float m_HowLong;
    engine::Vector2 m_Zoom;
    equation::CardCapsule* m_Capsule = nullptr;
    equation::Card* m_ManipulatedCard = nullptr;
    actions::Stopwatch m_Clock;
};

// A factor that is already in its product slides out from behind its neighbours into its place.
// A hidden card stays hidden, and only its gap opens.
class ActionAnimAppears1 : public ActionCardBase {
public:
    using Direction = SlideDirection;
    enum class Fade { No, In };

    ActionAnimAppears1(equation::Card* card, Direction direction, float seconds, Fade fade = Fade::In);

    void StartAction() override;
    bool DoAction() override;

    // The card is held at this zoom while it slides: its own, unless the caller sets another.
    engine::Vector2 m_ZoomStart;

private:
    void Slide(float progress);

    Direction m_Direction;
    float m_HowLong;
    Fade m_Fade;
    actions::Stopwatch m_Clock;
};

// The card shakes its head: it may not be removed or divided.
class ActionAnimKill1Forbidden : public ActionCardBase {
public:
    explicit ActionAnimKill1Forbidden(equation::Card* card) : ActionCardBase(card) {}

    void StartAction() override;
    bool DoAction() override;

private:
    actions::Stopwatch m_Clock;
};

}  // namespace board
