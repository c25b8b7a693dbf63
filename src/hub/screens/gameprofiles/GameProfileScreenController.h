#pragma once

#include "hub/core/ScreenController.h"
#include "hub/screens/gameprofiles/GameProfileManagementViewController.h"

namespace hub {

class ProfileScreenCompletion : public ScreenCompletionDefault {
public:
    explicit ProfileScreenCompletion(bool didLogOut) : didLogOut(didLogOut) {}

    bool DidLogOut() const { return didLogOut; }

private:
    bool didLogOut;
};

// The choice of who plays as a screen of the hub. It is complete when somebody was chosen, who is then the current
// child.
class GameProfileScreenController : public ScreenControllerOf<framework::View> {
public:
    using ScreenController::Launch;

    // The sheet in a view of its own, which shows from the launch on.
    engine::ui::Node Tree();

    engine::Ref<GameProfileManagementViewController> controller;

private:
    void Launch(const ScreenLaunchDataPtr& screenLaunchData) override;

    engine::Subscription m_Launched;
};

}  // namespace hub
