#pragma once

#include "hub/core/ScreenController.h"
#include "hub/screens/dialogs/ParentGateView.h"

namespace hub {

class ParentGateScreenLaunchData : public ScreenLaunchData {
public:
    explicit ParentGateScreenLaunchData(bool show) : showCloseButton(show) {}

    bool ShowCloseButton() const { return showCloseButton; }

private:
    bool showCloseButton;
};

// The gate as a screen of the hub, which is complete when an adult has passed. Closing it leads into the game.
class ParentGateController : public ScreenControllerOf<ParentGateView> {
public:
    using ScreenController::Launch;

private:
    void Launch(const ScreenLaunchDataPtr& screenLaunchData) override;

    engine::Subscriptions m_Listening;
};

}  // namespace hub
