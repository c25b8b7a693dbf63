#pragma once

#include "engine/canvas/Node.h"

// What the school's scenes are set in: an island with a stage, on which whoever is meant stands.
namespace accounts {

// Behind all else of its scene, so it is mounted first.
engine::ui::Node Island();

// The pedestal, with children that are placed from its foot. Its picture is the child "Pedestal".
engine::ui::Node Stage(std::string name, engine::ui::Nodes children);
// One who stands on it, with closing eyes. Left alone it is the child without a face.
engine::ui::Node Figure(std::string name, std::string picture = "Avatars/Figures/default");
// To the left and the right of the stage, to leaf through those who may stand there.
engine::ui::Node PreviousArrow(std::string name = "Previous");
engine::ui::Node NextArrow(std::string name = "Next");

}  // namespace accounts
