#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace hub {

class TovariFamilyManager;

// Asks who plays whenever the program comes back from being minimised during a game, in a family with several children.
// It sits on the hub manager's object.
class QuickGameProfileMenuLauncher : public engine::Component {
private:
    void Start() override;
    void OnPauseChanged(bool paused);

    // Where nobody plays.
    std::vector<std::string> allUnaffectedScenes;
    TovariFamilyManager* tovariFamilyManager = nullptr;
};

}  // namespace hub
