#pragma once

#include <string>

#include "engine/tasks/Task.h"

namespace framework {
class ITransitionerManager;
}

namespace accounts {

// The school's own scenes, by the names under which they are built.
inline constexpr char kLoginScene[] = "ScLoginAccess";
inline constexpr char kMainMenuScene[] = "MainMenu";
inline constexpr char kProfileManagementScene[] = "ProfileManagement";
// The status button and all that opens from it, for whoever loads it over a scene that isn't the school's own.
// It goes with the scene in whose context it is loaded.
inline constexpr char kStatusScene[] = "ScStatus";

// Behind the cover that all scene changes share. Whoever calls it ends with the old scene.
engine::Task<> GoToScene(framework::ITransitionerManager& transitions, std::string scene);

}  // namespace accounts
