#pragma once

#include "engine/canvas/Node.h"
#include "profiles/model/ProfileManagerState.h"

namespace hub {

// The round button with the picture of the child who plays. It follows the list of children: when that has no current
// one, the first becomes it, and without any child the button goes. Whoever places it says what a tap does.
class LaunchpadProfileButtonView : public engine::Component {
public:
    engine::ui::Node Tree();

    void Dispose() { profileWatcher.Cancel(); }

private:
    void Start() override;
    void OnNext(const profiles::ProfileManagerStatePtr& state);

    engine::Ref<engine::Picture> profileAvatar;
    engine::Subscription profileWatcher;
};

}  // namespace hub
