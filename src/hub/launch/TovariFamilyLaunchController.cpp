#include "hub/launch/TovariFamilyLaunchController.h"

#include "engine/app/Application.h"
#include "engine/canvas/CanvasGroup.h"
#include "framework/kit/Kit.h"
#include "framework/views/Spinner.h"
#include "framework/views/SpinnerView.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/launch/LaunchStateMachine.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

// What a start has to save is done before anything moves.
constexpr float kStillSeconds = 0.2f;
constexpr float kLogoSeconds = 0.8f;
constexpr float kSpinnerSeconds = 0.4f;

// It would darken the splash, which shows by itself that the program is busy.
void SwitchHubSpinner(bool on) {
    const TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    if (manager && manager->Spinner) manager->Spinner->Object().Parent()->SetActive(on);
}

void ShowLogo(SceneObject& logo, float time) {
    constexpr float kFirstScale = 0.9f;
    constexpr float kStill = kStillSeconds / kLogoSeconds;
    const float share =
        time < kStill ? 0 : Interpolation::Interpol(Easing::QuadEaseOut, time - kStill, 0, 1, 1 - kStill);
    Node::Get<CanvasGroup>(logo).alpha = share;
    const float scale = Lerp(kFirstScale, 1, share);
    logo.m_LocalScale = {scale, scale, 1};
}

// After the logo.
void ShowSpinner(SceneObject& spinner, float share) {
    const float seconds = share * (kLogoSeconds + kSpinnerSeconds);
    Node::Get<CanvasGroup>(spinner).alpha = std::max(0.0f, (seconds - kLogoSeconds) / kSpinnerSeconds);
}

}  // namespace

Node TovariFamilyLaunchController::Tree() {
    const auto onShown = [this] { m_SplashscreenCompleted.SetResult(); };
    // clang-format off
    return ScreenLayer("Splash", {
        Stack("Ground").Plate({"Hub/Morning"}),
        Icon("Logo", "Hub/Splash").Size(572, 528).At(kCenter, {0, 36}).Alpha(0)
            .Or(Upright().Offset({0, 40}).Size(338, 312))
            .Animate("Play", {.seconds = kLogoSeconds, .pose = ShowLogo, .playsByItself = true, .onEnd = onShown}),
        Embed<framework::Spinner>("Spinner").Size(56, 56).At(kBottom, {0, 48}).Alpha(0)
            .Or(Upright().Offset({0, 64}).Size(48, 48))
            .Animate("Play", {.seconds = kLogoSeconds + kSpinnerSeconds, .pose = ShowSpinner, .playsByItself = true}),
    });
    // clang-format on
}

void TovariFamilyLaunchController::Start() {
    TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    if (!manager) throw MissingObjectError("The splash has no hub to launch");
    SwitchHubSpinner(false);
    manager->Launch = std::make_shared<LaunchStateMachine>(*manager, m_SplashscreenCompleted.GetTask(), firstScene);
    manager->Launch->Launch();
}

void TovariFamilyLaunchController::OnDestroy() {
    SwitchHubSpinner(true);
    // Nobody waits for a splash that has gone, and nothing follows it when the program ends.
    if (!Application::IsQuitting()) m_SplashscreenCompleted.SetResult();
}

}  // namespace hub
