/*
 * Waits for the end of a pause and then opens the quick game menu, provided that the setting
 * allows it, no loaded scene is on the list of unaffected ones and there is more than one profile.
 * Start puts that list together once, from fixed names, a settings asset and the product settings.
 */
#include "hub/screens/gameprofiles/QuickGameProfileMenuLauncher.h"

#include <algorithm>

#include "engine/app/Application.h"
#include "engine/scene/Scenes.h"
#include "framework/settings/SettingsAsset.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilyProductSettings.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {

using namespace engine;

namespace {

struct QuickMenuLauncherUnaffectedScenes {
    std::vector<std::string> scenes;
    ENGINE_FIELDS(scenes)
};
const framework::SettingsAsset<QuickMenuLauncherUnaffectedScenes> unaffectedScenes{"QuickMenuLauncherUnaffectedScenes"};

}  // namespace

void QuickGameProfileMenuLauncher::Start() {
    tovariFamilyManager = Object().GetComponent<TovariFamilyManager>();
    // A hub that couldn't be installed says so, and ends the program.
    if (!tovariFamilyManager->Settings) return;
    allUnaffectedScenes = {"TovariFamilyIntro", "TovariFamilyGameMenu", "TovariFamilyQuickGameMenu",
                           "TovariFamilyLaunchpad", "TovariFamilyLoginMenu"};
    for (const auto& more :
         {unaffectedScenes.Load().scenes, tovariFamilyManager->Settings->quickMenuLauncherUnaffectedScenes}) {
        allUnaffectedScenes.insert(allUnaffectedScenes.end(), more.begin(), more.end());
    }
    // Subscribed only after the check of Settings above, since OnPauseChanged reads them without a
    // check of its own.
    Application::PauseChanged().Add(*this, [this](bool paused) { OnPauseChanged(paused); });
}

void QuickGameProfileMenuLauncher::OnPauseChanged(bool paused) {
    const auto isUnaffected = [this](const Scene* scene) {
        return std::ranges::count(allUnaffectedScenes, scene->Name()) > 0;
    };
    if (paused || !tovariFamilyManager->Settings->quickGameProfileOnFocusEnabled) return;
    // One listed scene among several loaded ones is enough. The quick menu is listed itself, so a
    // second pause doesn't open it again over the same game.
    if (std::ranges::any_of(Scenes::Loaded(), isUnaffected)) return;
    if (tovariFamilyManager->ProfileManager->Count() > 1) tovariFamilyManager->GoToQuickGameMenu();
}

}  // namespace hub
