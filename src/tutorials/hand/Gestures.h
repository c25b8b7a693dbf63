#pragma once

#include <memory>

#include "equation/cards/CardFwd.h"
#include "tutorials/hand/Hands.h"

// The gestures of the game as the hand shows them. Each answers a hand that is ready to be played; places are hand
// points.
namespace tutorials {

Hand MoveToCard(engine::Vector2 start, engine::Vector2 end);
// A picture of `carried` goes along, with its corner at `offset` from the hand point.
Hand DragAndDrop(engine::Vector2 start, engine::Vector2 end, const equation::Card* carried, engine::Vector2 offset);
Hand Swipe(engine::Vector2 start, engine::Vector2 end, MthTutoTextArrow::Phases phases = {0, 0.1f, 0.15f});
Hand SimpleTap(engine::Vector2 place);
Hand DoubleTap(engine::Vector2 place);
Hand FadeIn(engine::Vector2 place);
Hand FadeOut(engine::Vector2 place, float secondsBefore);

}  // namespace tutorials
