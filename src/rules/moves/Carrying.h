#pragma once

#include "actions/ActionBase.h"
#include "equation/cards/CardFwd.h"

// What the moves share that carry a card of the equation to another place in it.
namespace rules {

// Animations go on during a drag, and may take a card out of the equation or wrap a part of it in a capsule.
// Such a card can be neither moved nor copied, so a move asks this at the release.
bool IsFreeToMove(const equation::Card* card);

// Starts the action and takes its first step now. The dragged copy goes with the release, and until the next fixed
// step the card would flash up at its old place.
void StartAndStep(const actions::ActionPtr& action);

// Moves the dragged `card` within its group, to just before what is now entry `index`. Its entry keeps its sign.
// All cards of the group fly to their new places, the dragged one from under the finger.
void ReorderInGroup(equation::Card* card, int index);

}  // namespace rules
