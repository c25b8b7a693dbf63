#pragma once

#include <string>

namespace shell {

// Starts the game without a host: the app's container, in it the context of the one default profile,
// and in that the first scene. All three stand when it returns, and the engine's shutdown ends them.
void StartGame(const std::string& firstScene);

}  // namespace shell
