/*
 * Wraps the profile management sheet in a view that starts hidden and fades, and turns the sheet's
 * answer into the completion of a hub screen. A launch first subscribes to the sheet, then gives
 * it the hub's profile manager, and only then refreshes it. A launched profile closes the sheet
 * and completes the screen with a result that reports no logout.
 */
#include "hub/screens/gameprofiles/GameProfileScreenController.h"

#include "framework/views/CanvasGroupViewAnimator.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/screens/gameprofiles/GameProfileAnalyticsHandler.h"

namespace hub {

using namespace engine;
using namespace engine::ui;
using framework::View;

Node GameProfileScreenController::Tree() {
    const Node view = Stack("View", {Embed<GameProfileManagementViewController>("Profiles")
                                         .With<GameProfileAnalyticsHandler>()
                                         .Into(controller)})
                          .With<View>(View::Starts::Hidden)
                          .With<framework::CanvasGroupViewAnimator>(0.2f, Easing::QuadEaseOut);
    return Stack("Screen", {Node(view).Into(screen)});
}

void GameProfileScreenController::Launch(const ScreenLaunchDataPtr&) {
    m_Launched = controller->OnProfileLaunched.Subscribe(WhileAlive([this](const profiles::ProfilePtr&) {
        controller->Close();
        Complete(std::make_shared<ProfileScreenCompletion>(false));
    }));
    controller->Manager = Manager->ProfileManager.get();
    // Last, since it may be through at once.
    controller->Refresh(Token());
}

}  // namespace hub
