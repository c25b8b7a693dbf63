#pragma once

#include <vector>

#include "accounts/mainmenu/MainMenuController.h"

namespace accounts {

// Puts the game's title on its object: the one that the main menu has too.
class TitleLocalizer final : public engine::Component {
public:
    void Inject(engine::Container& container) override;

private:
    void Start() override;

    const MainMenuController::Settings* m_Settings = nullptr;
};

// Sets some labels in one size: the largest in which all of them fit.
class UITextCoordinatedScaler final : public engine::Component {
public:
    std::vector<engine::Ref<engine::Label>> textsToCoordinate;

private:
    void Start() override;
};

}  // namespace accounts
