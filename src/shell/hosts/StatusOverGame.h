#pragma once

#include <string>
#include <string_view>

#include "engine/container/Lifecycle.h"
#include "engine/tasks/Owner.h"

namespace shell {

// Whether that scene is the game's title or one of its menus.
bool IsGameMenu(std::string_view scene);

// Lays the school's status button over the game's title and menus, where no move can hit it: never over a level.
class StatusOverGame : public engine::Owner, public engine::IInitializable {
public:
    ~StatusOverGame() override { End(); }

    void Initialize() override;

private:
    void OnSceneLoaded(const std::string& name);

    // The scene that it lies over.
    std::string m_Game;
};

}  // namespace shell
