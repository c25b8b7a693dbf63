#pragma once

namespace accounts {

// The status button and all that opens from it, for whoever loads it over a scene that isn't the school's own.
// It goes with the scene in whose context it is loaded.
inline constexpr char kStatusScene[] = "ScStatus";

}  // namespace accounts
