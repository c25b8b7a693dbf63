#pragma once

#include <string>

#include "framework/scenes/SceneContext.h"
#include "profiles/model/Profile.h"

namespace shell {

// Starts the game without a host: the app's container, in it the context of one profile, usually the default one,
// and in that the first scene. All three stand when it returns, and the engine's shutdown ends them.
void StartGame(const std::string& firstScene, const framework::Installer& bindingsOfFirstScene = {},
               const profiles::Profile& player = {});

}  // namespace shell
