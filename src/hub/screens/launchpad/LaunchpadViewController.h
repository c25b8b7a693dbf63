#pragma once

#include <optional>
#include <string>

#include "hub/core/ScreenController.h"
#include "hub/screens/launchpad/LaunchpadView.h"

namespace hub {

// Gives the launchpad its apps, the running one first, and carries out what a tap asks for. It never completes.
// While it is there, the program aims for 60 frames a second.
class LaunchpadViewController : public ScreenControllerOf<LaunchpadView> {
public:
    using ScreenController::Launch;

    // The catalogue, in its order. At least one app, and each id only once.
    LaunchpadAppReel::Apps appItems;

private:
    void Launch(const ScreenLaunchDataPtr& screenLaunchData) override;
    void OnDestroy() override;

    void Play(const std::string& bundleId);

    // As it was before.
    std::optional<int> targetFrameRate;
    engine::Subscriptions m_Listening;
};

// Launches the launchpad when its scene starts.
class TovariFamilyLaunchpadController : public engine::Component {
public:
    engine::Ref<LaunchpadViewController> launchpadViewController;

private:
    void Start() override { Launch(); }
    engine::Task<> Launch();
};

// Makes the button on its object lead to the launchpad, from wherever it stands.
class LaunchpadButton : public engine::Component {
private:
    void Start() override;
    static void GoToLaunchpad();
};

}  // namespace hub
