#pragma once

#include "hub/screens/gameprofiles/GameProfileScreenController.h"

namespace hub {

// Asks over a running game who plays. With the same child the game goes on as it was, and another starts anew.
class TovariFamilyQuickGameMenuController : public engine::Component {
public:
    static constexpr char kScene[] = "TovariFamilyQuickGameMenu";

    engine::ui::Node Tree();

private:
    void Start() override;
    void BackToGame();

    engine::Ref<GameProfileScreenController> gameProfileScreen;
    TovariFamilyManager* manager = nullptr;
    profiles::ProfilePtr current;
};

}  // namespace hub
