#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Scenes.h"

namespace leveltools {

// Makes a scene of the level designers' tools known, as engine::SceneEntry does for any scene. No menu leads there:
// the program is told to start in it, and then plays on the developers' profile, never on a child's.
class ToolScene {
public:
    ToolScene(std::string name, engine::SceneEntry::Builder build);

    static bool Exists(std::string_view name);

private:
    engine::SceneEntry m_Entry;
};

}  // namespace leveltools
