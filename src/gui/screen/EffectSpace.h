#pragma once

#include "engine/core/Geometry.h"

// The space in which particles and meshes live: its origin is the middle of the screen and y runs up.
// It is always equally high, and as wide as the window's shape makes it.
namespace gui {

inline constexpr float kEffectSpaceHeight = 11.4f;

// From reference units, and back.
engine::Vector3 ParticuleV2ToV3(engine::Vector2 point);
engine::Vector2 ParticuleV3ToV2(engine::Vector3 point);

}  // namespace gui
