#pragma once

#include "engine/core/Geometry.h"

namespace engine {
class Scene;
}

// The end of a bubble: drops fly from the finger, and rings widen from the middle, the more the wider it was.
namespace board {

// Adds the emitters to a play scene.
void FurnishBubbleBurst(engine::Scene& scene);

// In reference units. A scene without the emitters shows nothing.
void PlayBubbleBurst(engine::Vector2 finger, const engine::Rect& bubble);

}  // namespace board
