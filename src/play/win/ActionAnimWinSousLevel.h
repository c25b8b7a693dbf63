#pragma once

#include "actions/ActionBase.h"
#include "board/animations/ActionCardBase.h"
#include "engine/core/Geometry.h"

namespace engine {
class Texture;
}

namespace play {

// How fast the box leaves its place at a win.
inline constexpr float kBoxSpeed = 800;

// The corner at which the card stands in the middle of the screen.
engine::Vector2 MiddleOfScreenFor(const equation::Card& card);

// The base of the animations that end a level, whose card is the box: how cards fly to it and how it chews.
// They join no manager. The play screen calls SetCard and StartAction at the win, and then OnGUI in every pass,
// which both steps and draws.
class ActionAnimWinSousLevel : public board::ActionCardBase {
protected:
    // Where the box eats: above the middle.
    static engine::Vector2 CentreTarget(const equation::Card& card);
    static actions::ActionPtr CreateAnimGoToCenter(equation::Card* card);
    // In an arc, faster and faster. The card leaves its side when it arrives.
    static actions::ActionPtr CreateAnimGoToCenterCurb(equation::Card* card);
    static actions::ActionPtr CreateAnimGoToPosParabola(equation::Card* card, engine::Vector2 destination, float height,
                                                        float startSpeed, float endSpeed);
    // The card itself chews, or a picture in its place.
    static actions::ActionPtr CreateActionBlurp(equation::Card* card);
    static actions::ActionPtr CreateActionBlurp(const equation::Card* card, const engine::Texture* texture);
    // The centre of the open box's picture, whose lid stands above the card. The second edition's squirrel has none.
    static engine::Vector2 OpenBoxCentre(const equation::Card* card);
};

}  // namespace play
