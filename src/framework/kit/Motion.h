#pragma once

#include "engine/scene/SceneObject.h"

// How things move. Input never waits for a motion, and nothing flashes.
namespace framework::kit {

// Steps for a node, which move it for as long as it is active: Icon("Arrow", ...).Do(Dip)
// Once round in a second.
void Turn(engine::SceneObject& object);
// Down and back, as an arrow that points at something.
void Dip(engine::SceneObject& object);
// Larger and back, as a badge with news.
void Swell(engine::SceneObject& object);
// On and off, as a cursor. For a picture.
void Wink(engine::SceneObject& object);
// Shuts its eyes every few seconds. For a picture that has a twin whose name ends in "Blink", whichever is set.
void Blink(engine::SceneObject& object);

// These play once, now, about the object's pivot. One replaces the other.
// A letter that arrives in its box.
void PopIn(engine::SceneObject& object);
// Another avatar.
void GrowIn(engine::SceneObject& object);
// A knock: it swells by that share of its size and swings back, ever less. Each swing is one half of a wave, and those
// that shrink it have that much strength in comparison.
struct Knock {
    float strength = 0.3f;
    float seconds = 0.4f;
    int swings = 2;
    float elasticity = 1;
};
void Punch(engine::SceneObject& object, const Knock& knock = {});
// The sheet of a dialog.
void GrowOpen(engine::SceneObject& object);
// The mascot jumps twice, as the picture whose name ends in "Jump".
void Bounce(engine::SceneObject& object);

}  // namespace framework::kit
