/*
 * Connects two events of the profile screen to analytics when the component starts.
 */
#include "hub/screens/gameprofiles/GameProfileAnalyticsHandler.h"

#include "engine/canvas/Node.h"
#include "framework/analytics/IAnalytics.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/screens/gameprofiles/GameProfileManagementViewController.h"

namespace hub {

void GameProfileAnalyticsHandler::Start() {
    const TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    if (!manager || !manager->Analytics) return;
    // The inner handler takes any arguments and drops them, so one helper fits both events, though
    // only a launch carries a child. It keeps the event name as a pointer, so pass literals.
    const auto report = [analytics = manager->Analytics](const char* event) {
        return [analytics, event](const auto&...) { analytics->LogEvent(event); };
    };
    auto& screen = engine::ui::Node::Get<GameProfileManagementViewController>(Object());
    screen.OnProfileCreated.Add(*this, report("Create Profile"));
    screen.OnProfileLaunched.Add(*this, report("Choose Profile"));
}

}  // namespace hub
