#pragma once

#include "equation/cards/CardFwd.h"
#include "tutorials/hand/Hands.h"

// The gestures of the game as the hand shows them. Each fills a new hand in, which the caller then starts.
// Places are hand points.
namespace tutorials {

void SetMoveToCardParams(MthTuto2MoveHandAnim& hand, engine::Vector2 start, engine::Vector2 end);
// A picture of `carried` goes along, with its corner at `offset` from the hand point.
void SetDragAndDropParams(MthTuto2MoveHandAnim& hand, engine::Vector2 start, engine::Vector2 end,
                          const equation::Card* carried, engine::Vector2 offset = {});
void SetSwipeParams(MthTuto2MoveHandAnim& hand, engine::Vector2 start, engine::Vector2 end);
void SetSimpleTapParams(MthTuto2ClickHandAnim& hand, engine::Vector2 place);
void SetDoubleTapParams(MthTuto2ClickHandAnim& hand, engine::Vector2 place);

}  // namespace tutorials
