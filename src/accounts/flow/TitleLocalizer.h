#pragma once

#include <functional>
#include <string>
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

// Sets some labels in one size: the largest in which all of them fit, in every language and window.
class UITextCoordinatedScaler final : public engine::Component {
public:
    // Puts one on an object, for the labels at these paths below it: Row(…).Then(UITextCoordinatedScaler::For({…}))
    static std::function<void(engine::SceneObject&)> For(std::vector<std::string> labels);

    std::vector<engine::Ref<engine::Label>> textsToCoordinate;

private:
    void LateUpdate() override;
    void Coordinate() const;

    // What they were last coordinated for.
    std::vector<std::string> m_Texts;
    engine::Vector2 m_ScreenSize;
};

}  // namespace accounts
