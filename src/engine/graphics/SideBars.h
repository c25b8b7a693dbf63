#pragma once

#include "engine/core/Geometry.h"

namespace engine {

class DrawList;

// Moves all that the list draws by so many pixels.
void MoveDrawing(DrawList& list, Vector2 offset);

// Puts a frame that was drawn for the `Screen` in its place in the window, and covers the rest with calm bars, which
// lie beneath what is drawn on the window. Changes nothing while the screen fills the window.
void SetBetweenSideBars(DrawList& frame);

}  // namespace engine
