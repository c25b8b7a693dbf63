#pragma once

#include "framework/scenes/SceneTransitioner.h"

namespace accounts {

// What hides a change of scene: the island itself, without its people. So one screen of the school seems to follow the
// other on the same ground.
framework::SceneTransitioner::Settings SceneCover();

}  // namespace accounts
