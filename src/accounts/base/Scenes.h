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

// Behind the cover that all scene changes share. Whoever calls it ends with the old scene.
engine::Task<> GoToScene(framework::ITransitionerManager& transitions, std::string scene);

}  // namespace accounts
