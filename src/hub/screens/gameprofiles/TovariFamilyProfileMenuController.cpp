/*
 * Builds the game menu scene and leads a parent from the game to the profile screen. Start opens
 * the parent gate; if it isn't passed, the game goes on. AfterParentGate looks for a logged in
 * session of a real account, and LaunchProfileMenu then runs the screen and picks the next place
 * by its completion. Without such a session the login menu opens, whose callbacks lead to the
 * profile menu or to the islands overview.
 */
#include "hub/screens/gameprofiles/TovariFamilyProfileMenuController.h"

#include "engine/core/Log.h"
#include "engine/scene/Scenes.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/kit/FocusRing.h"
#include "framework/kit/Kit.h"
#include "hub/core/HubTexts.h"
#include "hub/core/Scenery.h"
#include "hub/core/ScreenOrientationUtility.h"
#include "hub/core/Session.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/tokens/ILoginAccessController.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

// clang-format off
Node GameMenu() {
    return ScreenLayer("GameMenu", {
        Seascape({.wide = 60, .upright = 40}, {
            Icon("Cloud1", "Hub/Cloud1").At({0.02f, 1}, {0, -20}).Pivot(kTopLeft).Size(170, 85).Or(Upright().Absent()),
        }),
        Safe({Embed<GameProfileScreenController>("Screen")}),
    }).With<TovariFamilyProfileMenuController>().Then([](SceneObject& menu) {
        // The screen is embedded below the menu's object, so it can be looked up only once the
        // tree has been built.
        Node::Get<TovariFamilyProfileMenuController>(menu).gameProfileScreen =
            menu.GetComponentInChildren<GameProfileScreenController>();
    });
}
// clang-format on

const SceneEntry entry{"TovariFamilyGameMenu", [](Scene& scene) {
                           UseHubTexts(scene);
                           Mount(GameMenu(), scene);
                           Mount(FocusRing::Layer(), scene);
                       }};

}  // namespace

void TovariFamilyProfileMenuController::Start() {
    manager = TovariFamilyManager::Instance();
    manager->Analytics->LogEvent("Reach In-game Parent Gate Screen");
    manager->GoTroughParentGate(WhileAlive([this] { AfterParentGate(); }),
                                WhileAlive([this] { manager->GoToGame(true); }));
}

void TovariFamilyProfileMenuController::AfterParentGate() {
    Log::Info("AfterParentGate");
    // Both conditions are needed: a stub user who counts as logged in is sent to the login menu
    // too.
    if (manager->LoginAccessController->LoggedIn() && !manager->Session->Data.IsStubUser()) {
        LaunchProfileMenu();
        return;
    }
    // The callbacks capture the manager and not this, so they don't depend on this component when
    // the login ends.
    manager->GoToTovariFamilyLoginMenu(
        LoginScreenLaunchData::Actions::ChooseSignupLoginOrSkip, false, false,
        [hub = manager] {
            Log::Info("TovariFamilyProfileMenuController.OnLoginSuccess");
            hub->GoToProfileMenu();
        },
        [hub = manager] {
            Log::Info("TovariFamilyProfileMenuController.OnLoginSkipped");
            hub->GoToIslandsOverview();
        });
}

Task<> TovariFamilyProfileMenuController::LaunchProfileMenu() {
    manager->Analytics->LogEvent("Reach Profile Screen");
    Log::Info("LaunchProfileMenu");
    co_await ScreenOrientationUtility::AllowAny();
    // GameProfileScreenController ignores its launch data, so null is enough here.
    const ScreenCompletionPtr completion = co_await gameProfileScreen->Launch(*manager, nullptr).First();
    // The cast to a reference throws std::bad_cast for a completion of another type, so the screen
    // has to complete with a ProfileScreenCompletion. A chosen profile gives one with false, which
    // leads to the game.
    if (dynamic_cast<const ProfileScreenCompletion&>(*completion).DidLogOut()) {
        manager->GoToTovariFamilyIntro();
    } else {
        manager->GoToGame(true);
    }
}

}  // namespace hub
