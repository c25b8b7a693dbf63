#pragma once

#include "hub/launch/TovariFamilyInstaller.h"

namespace engine {
class Scene;
}

namespace hub {

inline constexpr char kIntroScene[] = "TovariFamilyIntro";

// Fills the hub's first scene, for whoever puts a product together: the object that holds all of the hub, and the
// splash that launches it. A later visit finds the hub there, and only launches it anew.
void BuildIntroScene(engine::Scene& scene, TovariFamilyInstaller::Product product);

}  // namespace hub
