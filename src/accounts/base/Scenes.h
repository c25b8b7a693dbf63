#pragma once

namespace accounts {

// The school's own scenes, by the names under which they are built.
inline constexpr char kLoginScene[] = "ScLoginAccess";
inline constexpr char kMainMenuScene[] = "MainMenu";
inline constexpr char kProfileManagementScene[] = "ProfileManagement";

}  // namespace accounts
