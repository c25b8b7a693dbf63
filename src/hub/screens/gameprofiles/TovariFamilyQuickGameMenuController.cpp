/*
 * Lays the profile screen as a dialog over the running game. Start adds a close button to the
 * sheet, remembers the current profile and launches the screen. If the same profile is current on
 * completion, or the close button is used, only this scene is unloaded; another profile makes the
 * manager go to the game.
 */
#include "hub/screens/gameprofiles/TovariFamilyQuickGameMenuController.h"

#include "engine/scene/Scenes.h"
#include "framework/kit/FocusRing.h"
#include "framework/kit/Kit.h"
#include "hub/core/HubTexts.h"
#include "hub/core/TovariFamilyManager.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

const SceneEntry entry{TovariFamilyQuickGameMenuController::kScene, [](Scene& scene) {
                           UseHubTexts(scene);
                           Mount(Embed<TovariFamilyQuickGameMenuController>("QuickMenu"), scene);
                           Mount(FocusRing::Layer(), scene);
                       }};

}  // namespace

Node TovariFamilyQuickGameMenuController::Tree() {
    // The game behind a dialog hears no Escape.
    return DialogLayer("QuickMenu", {Backdrop("Backdrop"),
                                     Safe({Embed<GameProfileScreenController>("Screen").Into(gameProfileScreen)})});
}

void TovariFamilyQuickGameMenuController::Start() {
    manager = TovariFamilyManager::Instance();
    // What the game makes from now on is the game's.
    if (Scenes::Loaded().size() > 1) Scenes::SetActive(*Scenes::Loaded().front());
    GameProfileManagementViewController& sheet = *gameProfileScreen->controller;
    // Set before the launch, since the account controller reads the flag when it decides on its
    // links.
    sheet.accountManagement->isQuickProfileSelectMenu = true;
    Mount(RoundButton("GoBack", Tone::Paper, "Icons/Close").At(kTopRight).OnClick([this] { BackToGame(); }),
          sheet.Object());
    // Has to be read before the launch, because choosing a profile changes the current one and the
    // handler below needs the old one to compare with.
    current = manager->ProfileManager->Current();
    gameProfileScreen->Launch(*manager, nullptr).Add(*this, [this](const ScreenCompletionPtr&) {
        if (manager->ProfileManager->Current() == current) return BackToGame();
        manager->GoToGame(true);
    });
}

void TovariFamilyQuickGameMenuController::BackToGame() {
    Scenes::UnloadAsync(kScene);
}

}  // namespace hub
