#pragma once

#include "actions/Stopwatch.h"
#include "board/animations/ActionCardBase.h"

namespace engine {
class Texture;
}

namespace board {

enum class Visibility { Hidden, Shown };

// Shows or hides a card in its first step, and ends there. A group's children are left as they are.
class ActionCardShow : public ActionCardBase {
public:
    ActionCardShow(equation::Card* card, Visibility visibility) : ActionCardBase(card), m_Visibility(visibility) {}

    bool DoAction() override;

private:
    Visibility m_Visibility;
};

// Hides a card one second after the action was made, however late it is started.
class ActionAnimCardDisapear : public ActionCardBase {
public:
    explicit ActionAnimCardDisapear(equation::Card* card) : ActionCardBase(card) {}

    bool DoAction() override;

private:
    actions::FixedStopwatch m_Clock;
};

// Cross-fades a leaf into another picture, which it then wears as its m_TexOverride; its kind is not touched.
// With a `fraction` below 1 the fade stops that far along, and the card is left with that opacity.
// It ends in stepping or in drawing.
class ActionCardFadeTex : public ActionCardScript {
public:
    ActionCardFadeTex(equation::CardElementString* card, const engine::Texture* texture, float seconds, float fraction);

    void StartAction() override;
    bool OnGUI() override;
    void EndAction() override;

private:
    bool Step() override;

    const engine::Texture* m_FadeTex;
    float m_Time;
    float m_FadePourcentage;
    bool m_AbortFade = false;
    actions::Stopwatch m_Clock;
};

}  // namespace board
