#pragma once

#include <string>

#include "engine/canvas/Node.h"
#include "engine/tasks/Task.h"

namespace hub {

// The splash. It shows itself once, and lets a new LaunchStateMachine lead on from there.
class TovariFamilyLaunchController : public engine::Component {
public:
    engine::ui::Node Tree();

    // For developers: the scene that the launch leads to, whichever it would be otherwise.
    std::string firstScene;

private:
    void Start() override;
    void OnDestroy() override;

    engine::TaskCompletionSource<> m_SplashscreenCompleted;
};

}  // namespace hub
