#pragma once

#include "engine/canvas/Node.h"

// The two ways back into the hub, for the corner of any scene. Without a hub they are hidden.
namespace hub {

// A turning planet that leads to the launchpad. A family that is still new to the hub doesn't see it.
class TovariFamilyAppsHubButton : public engine::Component {
public:
    engine::ui::Node Tree();

private:
    void Start() override;
    void Update() override;

    engine::Ref<engine::Button> button;
    engine::Ref<engine::SceneObject> planetPivot;
};

// Leaves the game for the parents' menu.
class TovariFamilySettingsButton : public engine::Component {
public:
    engine::ui::Node Tree();

private:
    void Start() override;

    engine::Ref<engine::Button> button;
};

}  // namespace hub
