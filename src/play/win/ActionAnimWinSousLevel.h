#pragma once

#include "actions/ActionBase.h"
#include "board/animations/ActionCardBase.h"
#include "engine/core/Geometry.h"

namespace engine {
class Texture;
}

namespace play {

// The base of the animations that end a level, whose card is the box: how cards fly to it and how it chews.
// They join no manager. The play screen calls SetCard and StartAction at the win, and then OnGUI in every pass,
// which both steps and draws.
class ActionAnimWinSousLevel : public board::ActionCardBase {
protected:
    static actions::ActionPtr CreateAnimGoToCenter(equation::Card* card);
    // In an arc, faster and faster. The card leaves its side when it arrives.
    static actions::ActionPtr CreateAnimGoToCenterCurb(equation::Card* card);
    // The card itself chews, or a picture in its place.
    static actions::ActionPtr CreateActionBlurp(equation::Card* card);
    static actions::ActionPtr CreateActionBlurp(const equation::Card* card, const engine::Texture* texture);
    // The centre of the open box's picture, whose lid stands above the card.
    static engine::Vector2 OpenBoxCentre(const equation::Card* card);
};

}  // namespace play
