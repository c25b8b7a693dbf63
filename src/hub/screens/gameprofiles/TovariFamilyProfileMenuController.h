#pragma once

#include "hub/screens/gameprofiles/GameProfileScreenController.h"

namespace hub {

// Where a parent comes from the game: behind the gate, and logged in, they choose who plays next. Whoever is no adult
// is led back into the game.
class TovariFamilyProfileMenuController : public engine::Component {
public:
    engine::Ref<GameProfileScreenController> gameProfileScreen;

private:
    void Start() override;
    void AfterParentGate();
    engine::Task<> LaunchProfileMenu();

    TovariFamilyManager* manager = nullptr;
};

}  // namespace hub
