#include "hub/screens/appshub/HubButtons.h"

#include "engine/core/Time.h"
#include "framework/kit/Kit.h"
#include "hub/core/Session.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilyProductSettings.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

Node TovariFamilyAppsHubButton::Tree() {
    // The plate stands still, or its light would turn with the planet.
    return Stack("AppsHub", {Stack("PlanetPivot", {Icon("Planet", "Hub/Planet/Globe")})
                                 .At(kCenter, {0, 2})
                                 .Size(Percent(104), Percent(104))
                                 .Into(planetPivot)})
        .Size(112, 112)
        .Clickable()
        .With<Face>(kRoundPaperFace)
        .Into(button);
}

void TovariFamilyAppsHubButton::Start() {
    TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    Object().SetActive(manager && manager->Session &&
                       manager->Session->Data.sessionCount > manager->Settings->sessionsBeforeShowingAppsHub);
    button->onClick.Add(*this, [manager] { manager->GoToLaunchpadMenu(false); });
}

void TovariFamilyAppsHubButton::Update() {
    constexpr float kDegreesPerSecond = 10;
    planetPivot->m_LocalRotation += kDegreesPerSecond * Time::DeltaTime();
}

Node TovariFamilySettingsButton::Tree() {
    return RoundButton("Settings", Tone::Secondary, "Icons/Settings", 64).Into(button);
}

void TovariFamilySettingsButton::Start() {
    TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    Object().SetActive(manager != nullptr);
    button->onClick.Add(*this, [manager] { manager->GoToProfileMenu(); });
}

}  // namespace hub
