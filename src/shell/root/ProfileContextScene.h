#pragma once

#include <string_view>

namespace shell {

// The scene that shows nothing and holds one child's services: the profile's store and what lives in it.
// The game's scenes are its children. The child is the one who plays, as the host has it; without a host, whoever loads
// the scene binds the `profiles::IProfile` as an extra binding.
inline constexpr std::string_view kProfileContextScene = "ProfileContext";
inline constexpr std::string_view kProfileContract = "Profile";

}  // namespace shell
