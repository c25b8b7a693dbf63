#pragma once

#include <string>

#include "framework/scenes/SceneContext.h"
#include "profiles/model/Profile.h"

namespace shell {

// Starts the program: the host that the command line or the deployment names, or else the game alone.
// An empty scene stands for the host's own first one. The player is that of the game without a host.
void StartHost(const std::string& firstScene = {}, const profiles::Profile& player = {});

// Starts the game without a host: the app's container, in it the context of one profile, usually the default one,
// and in that the first scene. All three stand when it returns, and the engine's shutdown ends them.
void StartGame(const std::string& firstScene, const framework::Installer& bindingsOfFirstScene = {},
               const profiles::Profile& player = {});

}  // namespace shell
